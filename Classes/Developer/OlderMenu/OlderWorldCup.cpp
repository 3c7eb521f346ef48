#include "Classes/Developer/OlderMenu/OlderWorldCup.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Developer/OlderMenu/MainLayer.h"
#include "Classes/Developer/OlderMenu/TitleTabs.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr int howItWorks = 23, popUpZ = 99, tabsZ = 4;
constexpr int cupText = 353, drawText = 1439;

void restart(const std::function<void(bool success)>& done)
{
    WWebSocketUtils::sendTogether(
        "chongzhi",
        [] {
            UserDefaultNetDataCenter::setDataForKey({{"israndom", false},
                                                     {"curWorldCupStage", -1},
                                                     {"curWorldCupDan", 0},
                                                     {"curWorldCupCURLEVEL", 0},
                                                     {"MyWorldCupDan", 0},
                                                     {"curWorldCupChallengenum", 3},
                                                     {"isclear", false},
                                                     {"WroldCupIsReward", false},
                                                     {"WroldCupIsShowGx", false},
                                                     {"WorldcupFailure", -1},
                                                     {"WorldcupUnlock", 0},
                                                     {"WroldCupNewresult", -1}},
                                                    {});
            SocketSendMsgUtils_worldCupSystem::sendMsg_UserCountryTeam_clearData(
                "clearData_network", {});
        },
        [done](bool success) {
            if (success)
                for (WorldCupCountryTeam& team :
                     *GameDataBaseManager::getInstance().getWorldCupCountryTeam())
                    team.ranking = team.integral = 0;
            done(success);
        });
}

} // namespace

bool OlderWorldCup::init()
{
    if (!WorldCupLayer::init())
        return false;
    const Size window = getRootNode()->getContentSize();
    tabs = TitleTabs::create({cupText, drawText}, [this](std::size_t tab) {
        if (!isOpen())
            return;
        if (tab == 0)
            showStage();
        else
            showLayer(exchange);
    });
    tabs->setScale(0.8f);
    tabs->setPosition(window.width - 142, window.height - 44);
    getRootNode()->addChild(tabs, tabsZ);

    Button* again = Button::create("Kit/Button-Night-S.png", "Kit/Button-Night-S-Down.png");
    again->setName("resetBtn");
    again->setTitleText("chongzhi");
    again->setPosition(190, window.height - 44);
    getRootNode()->addChild(again, tabsZ);
    onTap("resetBtn", [this] { reset(); });
    return true;
}

void OlderWorldCup::showLayer(CURTYPE type)
{
    WorldCupLayer::showLayer(type);
    if (tabs)
        tabs->select(type == exchange);
}

void OlderWorldCup::leave()
{
    if (const auto& player = Global::In().m_player)
        player->clearWorldCupDress();
    MainLayer::open(MainLayer::gameModes);
}

void OlderWorldCup::reset()
{
    restart(whileAlive(this, [](OlderWorldCup& cup, bool success) {
        if (!success)
            return;
        cup.showStage();
        cup.addChild(PopUpLayer::create(howItWorks), popUpZ);
    }));
}
