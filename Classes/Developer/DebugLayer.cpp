#include "Classes/Developer/DebugLayer.h"

#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <algorithm>

using namespace engine;

namespace {

using Data = GameDataBaseManager;
using Done = std::function<void(bool success)>;

void setRankPoints(int points, const Done& done)
{
    points = std::max(points, 0);
    SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserInfo(
        "user", {{"RanksNum", points}}, [points, done](bool success) {
            Data& data = Data::getInstance();
            if (success)
                data.addRank(points - data.getUserInfo().RanksNum);
            done(success);
        });
}

void setLevel(int level, const Done& done)
{
    Data& data = Data::getInstance();
    const int highest = std::max(int(data.getLevelInfo().size()), 1);
    data.setUserLevel_network(std::clamp(level, 1, highest), done);
}

template <int UserInfo::*Amount, auto Add> void setMoney(int amount, const Done& done)
{
    Data& data = Data::getInstance();
    (data.*Add)(amount - data.getUserInfo().*Amount, "",
                [done](bool success, bool enough) { done(success && enough); });
}

// The wins decide what the game offers next.
void addChest(int chest, const Done& done)
{
    WWebSocketUtils::sendTogether(
        "debug",
        [chest] {
            OpenChestDataManager::getInstance().insertChestInfoModelIntoChestSlot_network(chest,
                                                                                          {});
            UserDefaultNetDataCenter::setDataForKey("winMatchV3X", Value(chest), {});
        },
        done);
}

// Its button and field have this number in their names.
struct Counter {
    int index;
    const char* label;
    int UserInfo::*now;
    void (*set)(int wanted, const Done& done);
};

constexpr Counter counters[] = {
    {0, "Rank points", &UserInfo::RanksNum, setRankPoints},
    {1, "Level", &UserInfo::Level, setLevel},
    {2, "Coins", &UserInfo::CoinsNum, setMoney<&UserInfo::CoinsNum, &Data::addCoin_network>},
    {3, "Pieces", &UserInfo::BlocksNum, setMoney<&UserInfo::BlocksNum, &Data::addBlock_network>},
    {4, "Diamonds", &UserInfo::DiamondsNum,
     setMoney<&UserInfo::DiamondsNum, &Data::addDaimond_network>},
    {6, "Tickets", &UserInfo::TicketsNum,
     setMoney<&UserInfo::TicketsNum, &Data::addTicket_network>},
    {7, "Chest and wins", nullptr, addChest},
};

std::string fieldOf(int index)
{
    return "TextField_" + std::to_string(index);
}

} // namespace

bool DebugLayer::init(std::function<void()> toldOfChanges)
{
    if (!open("DebugLayer.csb"))
        return false;
    changed = std::move(toldOfChanges);
    Node* list = nodeNamed(getRootNode(), "rows");
    for (const Counter& counter : counters) {
        const std::string number = std::to_string(counter.index);
        DeveloperRow row(list, "Panel_" + number, counter.label);
        row.addField(fieldOf(counter.index));
        row.addButton("Button_" + number, counter.now ? "Set" : "Drop",
                      [this, &counter] { btnCallBack(counter.index); });
    }
    onTap("ClearNetData", [] {
        // All that the game still knows is gone from the server.
        SocketSendMsgUtils_abstract::tell("205", "clearData", Json::object(), [](bool success) {
            if (success)
                answer(notices.backToLogin);
        });
    });
    showNumbers();
    return true;
}

void DebugLayer::btnCallBack(int index)
{
    const auto* counter = std::ranges::find(counters, index, &Counter::index);
    counter->set(
        getNumber("Panel_" + std::to_string(index)),
        whileAlive(this, [counter](DebugLayer& layer, bool success) {
            if (!success)
                return;
            if (counter->now)
                nodeNamed<TextField>(layer.getRootNode(), fieldOf(counter->index))->setString("");
            layer.showNumbers();
            answer(layer.changed);
        }));
}

// What the player has stands in the empty fields.
void DebugLayer::showNumbers()
{
    const UserInfo player = Data::getInstance().getUserInfo();
    for (const Counter& counter : counters)
        if (counter.now)
            nodeNamed<TextField>(getRootNode(), fieldOf(counter.index))
                ->setPlaceHolder(std::to_string(player.*counter.now));
}
