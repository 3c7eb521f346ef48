#include "tools/economy/Ledger.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/IapDiamondsModel.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/StaminaRules.h"
#include "Classes/Economy/TicketChestUtil.h"
#include "Classes/Events/AnniversaryActivity.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Events/LotteryRules.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskRecords.h"
#include "Classes/Goals/TaskReward.h"
#include "Classes/Scenes/Events/SpecialActivityCommonUtils.h"
#include "Classes/Scenes/SignIn/SignInPrize.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <sstream>

using engine::Json;

namespace {

// Changes of coins, diamonds, tickets and pieces that need no good: gifts, and money for money.
struct Exchange {
    const char* name;
    std::array<long, 4> change;
};
const Exchange exchanges[] = {
    {"BuyCoinsShopItem_buyButtonClicked", {3000, -120}},
    {"BuyCoinsShopItem_buyButtonClicked", {21000, -800}},
    {"BuyCoinsShopItem_buyButtonClicked", {55000, -2000}},
    {"sharePopUp", {500}},
    {"rated", {500}},
    {"countOfGetRewardsFromHalloween2019Mail", {500}},
    {"addCoin_network", {300}}, // a video
    {"changeTask", {0, -1}},
};

// Which chest a trade brings, and what is paid for it.
struct ChestTrade {
    const char* name;
    int chest;
    std::array<long, 4> price;
};
const ChestTrade chestTrades[] = {
    {"buyTicketChest_coin", TicketChestUtil::chestId, {TicketChestUtil::coins}},
    {"buyTicketChest_diamond",
     TicketChestUtil::chestId,
     {0, CommonUtils::getNeededDiamondsCountToBuyCoins(TicketChestUtil::coins)}},
    {"diamondsChestButtonClicked", 6, {0, 180}},
};

const std::string deliveredKey = "delivered_", drawsKey = "draws";
const char* const holidayPoints = "NationalDay2019Point";

// The place where a second text has a sign that the first one lacks; -1 unless it is just one.
int findNewFlag(const Json& before, const Json& after)
{
    std::string old = before.asString(), now = after.asString();
    old.resize(std::max(old.size(), now.size()), '0');
    int found = -1, changes = 0;
    for (std::size_t i = 0; i < now.size(); ++i)
        if (now[i] != old[i]) {
            found = int(i);
            ++changes;
        }
    return changes == 1 && old[std::size_t(found)] == '0' ? found : -1;
}

bool startsWith(const std::string& text, const std::string& start)
{
    return text.starts_with(start);
}

} // namespace

struct Ledger::Deal {
    std::string name;
    const Holdings &before, &after;
    // What changed and isn't explained yet.
    Sum change{};
    std::set<std::pair<int, int>> items; // new ones
    std::vector<int> chests;             // opened without a slot
    std::string problem;

    void complain(const std::string& what)
    {
        if (problem.empty())
            problem = what;
    }
    void pay(const std::array<long, kinds>& price)
    {
        for (int i = 0; i < kinds; ++i)
            change[i] += price[i];
    }
    Json valueBefore(const std::string& key) const { return valueIn(before, key); }
    Json valueAfter(const std::string& key) const { return valueIn(after, key); }

private:
    static Json valueIn(const Holdings& holdings, const std::string& key)
    {
        const auto found = holdings.values.find(key);
        return found == holdings.values.end() ? Json() : found->second;
    }
};

Ledger::Ledger(server::Database& database, std::string path)
    : database(database), file(std::move(path)),
      notes(Json::parse(engine::files().readBytes(file).value_or("{}")).value_or(Json::object()))
{
}

Ledger::Holdings Ledger::look()
{
    Holdings now;
    const Json account = database.row("SELECT * FROM account");
    now.money = {account["coins"].asInt(), account["diamonds"].asInt(), account["tickets"].asInt(),
                 account["pieces"].asInt()};
    for (const Json& row : database.rows("SELECT * FROM item"))
        now.items[{row["kind"].asInt(), row["id"].asInt()}] = {
            row["owned"].asInt() != 0, row["level"].asInt(), row["points"].asInt()};
    for (const Json& row : database.rows("SELECT id FROM talent WHERE owned = 1"))
        now.talents.insert(row["id"].asInt());
    for (const Json& row : database.rows("SELECT holder FROM slot WHERE open = 1"))
        now.openSlots.insert(row["holder"].asInt());
    for (const Json& row : database.rows("SELECT * FROM task"))
        now.tasks[row["type"].asInt()] = row["level"].asInt() - 1 + row["finished"].asInt();
    for (const Json& row : database.rows("SELECT * FROM kv"))
        now.values[row["name"].asString()] = Json::parse(row["value"].asString()).value_or(Json());
    // The last one of each product
    for (const Json& row : database.rows("SELECT * FROM delivery ORDER BY rowid"))
        now.values[row["name"].asString()] = row["number"];
    for (const Json& row : database.rows("SELECT * FROM activity_level"))
        now.season[row["id"].asInt()] = {row["finish"].asInt(), row["progress"].asInt()};
    return now;
}

int Ledger::countDraws() const
{
    return notes[drawsKey].asInt();
}

int Ledger::countDeliveries(const std::string& product) const
{
    return notes[deliveredKey + product].asInt();
}

void Ledger::watch(const std::string& text, const std::function<std::string()>& work)
{
    const Json message = Json::parse(text).value_or(Json());
    const std::string command = message["header"]["cmd"].asString();
    if (command == "201" || command == "16") {
        work();
        return;
    }
    const Holdings before = look();
    const Json reply = Json::parse(work()).value_or(Json());
    if (reply["code"].asInt(-1) != 0)
        return;
    const bool together = command == "801";
    judge(message["header"]["event_name"].asString(),
          together ? message["data"] : Json::array().add(message),
          together ? reply["data"] : Json::array().add(reply), before, look());
}

void Ledger::judge(const std::string& name, const Json& requests, const Json& replies,
                   const Holdings& before, const Holdings& after)
{
    Deal deal{name, before, after, {}, {}, {}, {}};
    for (int i = 0; i < kinds; ++i)
        deal.change[i] = after.money[i] - before.money[i];
    for (const auto& [key, item] : after.items) {
        const auto old = before.items.find(key);
        const bool had = old != before.items.end() && old->second.owned;
        if (item.owned && !had && old != before.items.end())
            deal.items.insert(key);
        if (had && !item.owned)
            deal.complain("an item is gone");
    }
    const bool same =
        deal.change == Sum{} && deal.items.empty() && before.talents == after.talents &&
        before.openSlots == after.openSlots && before.tasks == after.tasks &&
        deal.valueBefore(holidayPoints).asInt() == deal.valueAfter(holidayPoints).asInt() &&
        std::ranges::equal(before.items, after.items,
                           [](auto& a, auto& b) { return a.second.level == b.second.level; });
    if (same)
        return;
    takeChests(deal, requests, replies);
    priceGoods(deal);
    deal.complain(judgeRest(deal));
    Json trades = notes["trades"];
    trades.set(name, trades[name].asInt() + 1);
    notes.set("trades", std::move(trades));
    if (!deal.problem.empty() && problem.empty())
        problem = name + ": " + deal.problem + " (changed " + write(deal.change) + ")";
    engine::files().write(file, notes.write());
}

// What came out of chests has to be what the tables let them hold.
void Ledger::takeChests(Deal& deal, const Json& requests, const Json& replies)
{
    for (std::size_t i = 0; i < requests.size(); ++i) {
        const std::string command = requests[i]["header"]["cmd"].asString();
        if (command != "301" && command != "302")
            continue;
        const Json& content = replies[i]["data"];
        int chest = requests[i]["data"]["chestId"].asInt(-1);
        if (command == "301")
            deal.chests.push_back(chest);
        const Sum held = {content["coinsNum"].asInt(), content["diamondsNum"].asInt(),
                          content["ticketsNum"].asInt(), 0};
        for (int kind = 0; kind < kinds; ++kind)
            deal.change[kind] -= held[kind];
        if (held[diamonds] > 0) // a video may bring them once more
            countDoublings(held[diamonds], 1);
        deal.change[diamonds] += content["costDiamonds"].asInt();
        for (const Json& item : content["specificEquips"].elements()) {
            deal.change[pieces] -= item["blocksNum"].asInt();
            if (!item["transToBlocks"].asBool())
                deal.items.erase({item["equipType"].asInt(), item["equipId"].asInt()});
        }
        if (chest < 0)
            continue;
        const Json design =
            database.row("SELECT (SELECT maximumOutPutCount FROM design.PropCoins p "
                         "WHERE p.propCoinsId = c.PropCoinsId) AS coins, "
                         "(SELECT maximumOutPutCount FROM design.PropDiamonds p "
                         "WHERE p.propDiamondsId = c.PropDiamondsId) AS diamonds, "
                         "(SELECT maximumOutPutCount FROM design.PropTickets p "
                         "WHERE p.propTicketsId = c.PropTicketsId) AS tickets "
                         "FROM design.ChestInfo c WHERE chestId = ?",
                         chest);
        if (held[coins] > design["coins"].asInt() || held[diamonds] > design["diamonds"].asInt() ||
            held[tickets] > design["tickets"].asInt())
            deal.complain("more in chest " + std::to_string(chest) + " than fits");
    }
}

// Goods that have a price, wherever they were bought.
void Ledger::priceGoods(Deal& deal)
{
    const auto inCurrency = [](int type, long price) {
        return type == 1 ? Sum{0, price} : Sum{price};
    };
    const bool sells = startsWith(deal.name, "EquipView_itemBuyCallBack") ||
                       startsWith(deal.name, "SkillView_itemBuyCallBack");
    if (sells && deal.items.size() != 1)
        deal.complain("paid for " + std::to_string(deal.items.size()) + " items");
    for (const auto& [kind, id] : deal.items) {
        if (!sells)
            continue;
        const Json design = database.row(
            "SELECT * FROM design." + std::string(itemKindWords[kind].table) + "Info WHERE ID = ?",
            id);
        deal.pay(inCurrency(design["BuyType"].asInt(), design["BuyValue"].asInt()));
    }
    if (sells)
        deal.items.clear();

    int upgrades = 0;
    for (const auto& [key, item] : deal.after.items) {
        const auto old = deal.before.items.find(key);
        if (old == deal.before.items.end() || old->second.level == item.level)
            continue;
        ++upgrades;
        const std::string kind = itemKindWords[key.first].table;
        const Json cost = database.row("SELECT * FROM design." + kind + "LevelInfo WHERE " + kind +
                                           "ID = ? AND " + kind + "Level = ?",
                                       key.second, old->second.level);
        deal.pay(inCurrency(cost["UpgradeCurrency"].asInt(), cost["UpgradePrice"].asInt()));
        if (key.first != skillKind)
            deal.pay({0, 0, 0, cost["UpgradeBlock"].asInt()});
        else if (old->second.points - item.points != cost["UpgradePoint"].asInt())
            deal.complain("a skill grew without its points");
        if (item.level != old->second.level + 1 || !old->second.owned)
            deal.complain("no single step");
    }
    if (deal.name.find("UpgradeClickedCallBack") != std::string::npos ||
        deal.name.find("onUpgrade") != std::string::npos)
        if (upgrades != 1)
            deal.complain("paid for " + std::to_string(upgrades) + " upgrades");

    for (const int talent : deal.after.talents)
        if (!deal.before.talents.contains(talent)) {
            const Json design =
                database.row("SELECT * FROM design.TalentInfo WHERE ID = ?", talent);
            const long price = design["BuyValue"].asInt();
            deal.pay(design["BuyType"].asInt() == 1 ? Sum{0, price} : Sum{0, 0, price});
        }
    for (const int slot : deal.after.openSlots)
        if (!deal.before.openSlots.contains(slot))
            deal.pay({0, database
                             .row("SELECT diamondNum FROM design.UserChestInfo WHERE holderId = ?",
                                  slot)["diamondNum"]
                             .asInt()});
}

// "" when all that is left is what this kind of trade brings.
std::string Ledger::judgeRest(const Deal& deal)
{
    const auto is = [&](const Sum& change) { return deal.change == change ? "" : "not its price"; };
    const auto oneChest = [&](int chest) {
        return deal.chests == std::vector{chest} ? "" : "another chest";
    };
    for (const ChestTrade& trade : chestTrades)
        if (startsWith(deal.name, trade.name))
            return *oneChest(trade.chest) ? oneChest(trade.chest)
                                          : is({-trade.price[0], -trade.price[1]});
    if (startsWith(deal.name, "SignInPrize::getReward_total")) {
        const std::string old = deal.valueBefore("SignDaysReward").asString(),
                          now = deal.valueAfter("SignDaysReward").asString();
        const auto taken =
            std::count(now.begin(), now.end(), '1') - std::count(old.begin(), old.end(), '1');
        return taken == 1 && deal.change[coins] == 0 ? "" : "not due";
    }
    if (startsWith(deal.name, "SignInPrize::getReward")) {
        const int day = deal.valueBefore("SignDay_5").asInt();
        if (deal.valueBefore("DailyGiftGetted").asBool() ||
            !deal.valueAfter("DailyGiftGetted").asBool() || day < 0 || day >= signInDays)
            return "not due";
        const SignInPrize& prize = signInPrizes[std::size_t(day)];
        if (prize.prizeType == SignInPrize::chest)
            return *oneChest(prize.amount) ? oneChest(prize.amount) : is({});
        return is(prize.prizeType == SignInPrize::coins ? Sum{prize.amount} : Sum{0, prize.amount});
    }
    if (startsWith(deal.name, "TaskNodebtnCallBack")) {
        int moved = -1;
        for (const auto& [type, level] : deal.after.tasks)
            if (const int old = deal.before.tasks.at(type); old != level)
                moved = moved < 0 && level == old + 1 ? type : 1000;
        if (moved < 0 || moved == 1000)
            return "not one task";
        const std::string prize = "priseNum" + std::to_string(deal.before.tasks.at(moved) + 1);
        const long paid =
            database.row("SELECT * FROM design.task WHERE taskId = ?", moved)[prize].asInt();
        return is(paid < 21 ? Sum{0, 0, paid} : Sum{paid});
    }
    if (deal.name.find("Task_getReward") != std::string::npos)
        return judgeTaskReward(deal);
    if (startsWith(deal.name, "CollectTrophyChest")) {
        const int step = deal.valueAfter("TrophyChest_CollectedID").asInt();
        return once("trophies " + std::to_string(step)) ? is({}) : "a second time";
    }
    if (startsWith(deal.name, "freeVideoButtonClicked")) {
        const char* const key = "UserDefaults_CountOfWatchedVideoAds";
        return deal.valueAfter(key).asInt() == deal.valueBefore(key).asInt() + 1 ? is({})
                                                                                 : "not counted";
    }
    if (startsWith(deal.name, "addDaimond_network")) {
        return deal.change == Sum{0, deal.change[diamonds]} &&
                       countDoublings(deal.change[diamonds], -1) >= 0
                   ? ""
                   : "no chest had them";
    }
    if (startsWith(deal.name, "taskChest")) {
        const int points = notes["points"].asInt();
        notes.set("points", 0);
        const Json asked = database.row("SELECT ConsumePoints FROM design.TaskRewardChests "
                                        "WHERE RewardChestId = ?",
                                        deal.chests.at(0));
        return points >= asked["ConsumePoints"].asInt()
                   ? is({})
                   : "for " + std::to_string(points) + " points";
    }
    if (startsWith(deal.name, "increasePowerToMaxWithDiamonds_network"))
        return deal.valueAfter("UserDefault_PhysicalPowerValue").asInt() == stamina::max
                   ? is({0, -PhysicalPowerSystemManager::priceOfAllInDiamonds})
                   : "not refilled";
    if (startsWith(deal.name, "LevelPhysicalPower_refill"))
        return deal.valueAfter("LevelPPCnt").asInt() == LevelPhysicalPowerByQv::maximum
                   ? is({0, -LevelPhysicalPowerByQv::priceOfAllInDiamonds})
                   : "not refilled";
    if (startsWith(deal.name, "LevelActivity"))
        return judgeSeason(deal);
    if (startsWith(deal.name, "Lottery::getReward"))
        return judgeWheel(deal);
    if (startsWith(deal.name, "AnniversaryLayer::getRewardEffect"))
        return judgeFestival(deal);
    if (startsWith(deal.name, "anniversary_luckyDraw"))
        return judgeDraw(deal);
    if (startsWith(deal.name, "anniversary_summary")) {
        const std::set<long> prizes = {1000, 2000, 3000};
        return !once(deal.name)                      ? "a second time"
               : prizes.contains(deal.change[coins]) ? is({deal.change[coins]})
                                                     : "not its price";
    }
    if (startsWith(deal.name, "countOfGetRewardsFrom") && !once(deal.name))
        return "a second time";
    if (startsWith(deal.name, "IapCoinsLargePileNode"))
        return is({deal.change[coins],
                   -CommonUtils::getNeededDiamondsCountToBuyCoins(int(deal.change[coins]))});
    if (startsWith(deal.name, "buyTicketsWith")) {
        const long price = 1000 * deal.change[tickets];
        return price > 0 && startsWith(deal.name, "buyTicketsWithCoins_network")
                   ? is({-price, 0, deal.change[tickets]})
                   : is({0, -CommonUtils::getNeededDiamondsCountToBuyCoins(int(price)),
                         deal.change[tickets]});
    }
    if (deal.name.find("istribute") != std::string::npos)
        return judgePack(deal);
    if (startsWith(deal.name, "gameOverMatch"))
        return deal.change[coins] >= 0 && deal.change[coins] <= 200 ? "" : "too much";
    for (const Exchange& exchange : exchanges)
        if (startsWith(deal.name, exchange.name) && deal.change == exchange.change)
            return "";
    if (deal.change != Sum{} || !deal.items.empty() || !deal.chests.empty())
        return "no trade is known by this name";
    return "";
}

std::string Ledger::judgeTaskReward(const Deal& deal)
{
    std::istringstream receipt(deal.valueAfter("TaskReceipt").asString());
    std::string what;
    int number = 0, kind = 0, index = 0;
    receipt >> number >> what >> kind >> index;
    const UserTaskInfoModel* slot = findTask(TaskKind(kind), index);
    if (what != "reward" || !slot)
        return "without a task";
    const TaskInfoModel& task = slot->MyTaskInfoModel;
    notes.set("points", notes["points"].asInt() + task.MyPoint);
    Sum reward{};
    reward[std::size_t(task.RewardType)] = task.RewardCount;
    if (deal.change != reward)
        return "not its reward";
    // The one for videos begins anew on Mondays.
    constexpr int week = 7 * 86400, monday = 4 * 86400;
    const int round = TaskKind(kind) == TaskKind::video
                          ? (Global::getTimeNowSecondsSince1970_COMMON() - monday) / week
                          : slot->StartTime;
    return once("task " + std::to_string(kind) + " " + std::to_string(index) + " " +
                std::to_string(task.ID) + " " + std::to_string(round) + " " +
                std::to_string(slot->ManulRefreshCount))
               ? ""
               : "a second time";
}

// A level's prize, or a treasure: one, and one that was not taken before.
std::string Ledger::judgeSeason(const Deal& deal)
{
    constexpr int collected = 2, firstItem = 5, chest = 4;
    int level = -1, changes = 0;
    bool isTreasure = false;
    for (const auto& [id, state] : deal.after.season) {
        const auto found = deal.before.season.find(id);
        const auto old = found == deal.before.season.end() ? std::pair(0, 0) : found->second;
        if (old == state)
            continue;
        ++changes;
        level = id;
        isTreasure = old.second != state.second;
        if (isTreasure ? state.first == 0 : state.first != collected)
            return "not earned";
    }
    if (changes != 1)
        return "not one level";
    const Json design =
        database.row("SELECT * FROM design.LevelActivityLevel_SF2020 WHERE ID = ?", level);
    const int amount = design["RewardValue"].asInt(), type = design["RewardType"].asInt();
    if (isTreasure) {
        const Json treasure = database.row(
            "SELECT RewardID FROM design.LevelActivityRewards_SF2020 WHERE UnlockLevel = ?",
            design["Level"].asInt());
        return deal.chests == std::vector{treasure["RewardID"].asInt()} && deal.change == Sum{}
                   ? ""
                   : "another treasure";
    }
    if (type == chest)
        return deal.chests == std::vector{amount} && deal.change == Sum{} ? "" : "another chest";
    if (type >= firstItem)
        return deal.items.contains({type - firstItem, amount}) || deal.change[pieces] > 0
                   ? ""
                   : "another item";
    Sum prize{};
    if (type < pieces)
        prize[std::size_t(type)] = amount;
    return deal.change == prize ? "" : "not its prize";
}

// One of the places that this spin may win.
std::string Ledger::judgeWheel(const Deal& deal)
{
    const std::string key = "Chrismas2019Lottery";
    const LotteryRules::Spin spin{
        deal.valueBefore(key + "Cout").asInt(), deal.valueBefore(key + "Free").asBool(true),
        deal.valueBefore(key + "Diamond").asBool(true), deal.valueBefore(key).asString("0000")};
    if (deal.valueAfter(key + "Cout").asInt() != spin.before + 1 ||
        deal.valueAfter(key + "Free").asBool(true))
        return "not counted";
    for (const int place : LotteryRules::getCandidates(spin)) {
        const LotterySlot& slot = LotteryRules::slots[std::size_t(place)];
        Sum change{0, spin.isFree ? 0 : -LotteryRules::price};
        std::set<std::pair<int, int>> items;
        std::vector<int> opened;
        if (slot.type == LotterySlot::coins)
            change[coins] = slot.value;
        else if (slot.type == LotterySlot::tickets)
            change[tickets] = slot.value;
        else if (slot.type == LotterySlot::chest)
            opened = {slot.value};
        else if (const std::pair item{int(slot.kind), slot.value};
                 deal.before.items.contains(item) && deal.before.items.at(item).owned)
            change[pieces] = LotteryRules::blocksForOwned;
        else
            items = {item};
        if (deal.change == change && deal.items == items && deal.chests == opened &&
            deal.valueAfter(key).asString("0000") == LotteryRules::add(spin.won, slot))
            return "";
    }
    return "not what the wheel holds";
}

// A day of the sign-in, or a task or a chest of the holiday.
std::string Ledger::judgeFestival(const Deal& deal)
{
    const auto find = [&](const char* key) {
        return findNewFlag(deal.valueBefore(key), deal.valueAfter(key));
    };
    if (const int day = find("Anniversary2019Sign"); day >= 0) {
        using Prize = AnniversaryActivity::Prize;
        const Prize prize = AnniversaryActivity::getPrize(day);
        Sum change{};
        if (prize.kind != Prize::chest)
            change[prize.kind == Prize::coins ? coins : diamonds] = prize.value;
        const std::vector<int> opened(prize.kind == Prize::chest ? 1 : 0, prize.value);
        return deal.change == change && deal.chests == opened ? "" : "not that day's";
    }
    const int had = deal.valueBefore(holidayPoints).asInt();
    const int got = deal.valueAfter(holidayPoints).asInt() - had;
    if (const int chest = find("NationalDay2019HasGetReward"); chest >= 0) {
        const auto& design = NationalDay2019::getChest(chest);
        return had >= design.points && got == 0 && deal.chests == std::vector{design.ID} &&
                       deal.change == Sum{}
                   ? ""
                   : "another chest";
    }
    const int task = find("NationalDay2019HasGetPoint");
    return task >= 0 && got == NationalDay2019::In().getTask(task).points && deal.change == Sum{}
               ? ""
               : "a second time";
}

std::string Ledger::judgeDraw(const Deal& deal)
{
    std::istringstream receipt(deal.valueAfter("TaskReceipt").asString());
    std::string what;
    int number = 0, row = 0, used = 0;
    receipt >> number >> what >> row >> used;
    notes.set(drawsKey, countDraws() + 1);
    if (what != "draw" || !once("draw " + std::to_string(row) + " " + std::to_string(used)))
        return "a second time";
    const Json prize = database.row(
        "SELECT prize.* FROM design.UserLuckyDraw AS own JOIN design.LuckyDraw AS prize ON "
        "own.luckyDrawId = prize.ID WHERE own.ID = ?",
        row);
    if (used >= prize["TotalCount"].asInt())
        return "more often than there is";
    constexpr Money kindOf[] = {coins, tickets, diamonds};
    const auto type = std::size_t(prize["RewardType"].asInt());
    Sum change{};
    std::vector<int> opened;
    if (type < std::size(kindOf))
        change[kindOf[type]] = prize["RewardNum"].asInt();
    else
        opened = {prize["ChestID"].asInt()};
    return deal.change == change && deal.chests == opened ? "" : "not its prize";
}

std::string Ledger::judgePack(const Deal& deal)
{
    Sum content{};
    std::set<std::pair<int, int>> left = deal.items;
    const auto unpack = [&](const std::vector<IAPItem>& items) {
        for (const IAPItem& item : items)
            if (item.kind <= IAPItem::tickets)
                content[std::size_t(item.kind)] += item.amount;
            else if (item.kind == IAPItem::equip && !left.erase({item.equipType, item.equipId}))
                content[diamonds] += item.ownedDiamonds;
    };
    if (startsWith(deal.name, "SpecialActivity_distribute")) {
        const auto& season = SpecialActivityCommonUtils::getSpecialActiviyModel();
        if (!once("season's package"))
            return "a second time";
        unpack(season.getPack().items);
        content[diamonds] -=
            std::stol(season.speicalActiviyLayer.speicalActiviyUI.currentPrice_android);
    }
    for (const auto& [key, number] : deal.after.values) {
        if (!startsWith(key, deliveredKey) || number == deal.valueBefore(key))
            continue;
        notes.set(key, notes[key].asInt() + 1);
        const std::string product = key.substr(deliveredKey.size());
        unpack(IAPUtils::getInstance().getItems(product));
        // Each pack of diamonds counts twice at Christmas, once.
        if (FactoryOfIapDiamondsModel::findProduct(product) && Lottery::In().isActivityOn() &&
            once("doubled " + product))
            unpack(IAPUtils::getInstance().getItems(product));
    }
    return deal.change == content && left.empty() ? "" : "not what is in the pack";
}

int Ledger::countDoublings(long held, int change)
{
    const std::string key = "chests with " + std::to_string(held);
    const int left = notes[key].asInt() + change;
    notes.set(key, left);
    return left;
}

bool Ledger::once(const std::string& what)
{
    if (notes.has(what))
        return false;
    notes.set(what, true);
    return true;
}

std::string Ledger::write(const Sum& sum)
{
    std::string text;
    constexpr const char* names[] = {"coins", "diamonds", "tickets", "pieces"};
    for (int i = 0; i < kinds; ++i)
        if (sum[std::size_t(i)])
            text +=
                (text.empty() ? "" : ", ") + std::to_string(sum[std::size_t(i)]) + " " + names[i];
    return text.empty() ? "no money" : text;
}
