#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include "Classes/Goals/TutorialTools.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <iterator>
#include <memory>

using engine::Value;
using Senders = SocketSendMsgUtils_userDefault;

namespace {

std::unique_ptr<UserDefaultNetDataCenter> instance;

// The preferences of the time before the server, with what stands for a missing one. Those in a row
// belong together, what tells how far they are first.
const std::vector<std::vector<WPair>>& valuesOfOldSaves()
{
    static const std::vector<std::vector<WPair>> values = {
        {{"totalGameV3X", 0}},
        {{"winGameV3X", 0}},
        {{"totalMatchV3X", 0}},
        {{"unlock_stage", 1}},
        {{"highRankNum", 0}},
        {{"tournamentWinV3X", 0}},
        {{"tutorialProgress", 0}},
        {{"middleHitTeached", false}},
        {{"qualityHitTeached", false}},
        {{"hasBuyStartPackage", false}},
        {{"newStartPackageTime", "0"}},
        {{"fbShareReward", false}},
        {{"unlock_talent_stage", false}},
        {{"noAD", false}},
        {{"tournamentPlayRound", -1}, {"currentDifficulty", 0}},
        {{"UserDefault_PhysicalPowerValue", -1}, {"StartUnlockTimeForPhysicalPower", "-1"}},
        {{"DailyTaskDay", ""},
         {"SignDay_5", 0},
         {"DailyGiftGetted", false},
         {"UserDefaults_CountOfWatchedVideoAds", 0},
         {"UserDefaults_TargetTimeForWatchVideos", -1},
         {"curWorldCupChallengenum", 3}},
        {{"WorldcupUnlock", 0},
         {"curWorldCupStage", -1},
         {"curWorldCupCURLEVEL", 0},
         {"curWorldCupDan", 0},
         {"MyWorldCupDan", 0},
         {"WorldcupFailure", -1},
         {"WroldCupTeamId", 13},
         {"WroldCupNewresult", -1},
         {"WroldCupIsShowGx", false},
         {"WroldCupIsReward", false},
         {"israndom", false},
         {"isclear", false},
         {"isFirstEnterWorldCup", false}},
    };
    return values;
}

Value storedHere(const WPair& pair)
{
    const engine::Preferences& preferences = engine::preferences();
    switch (pair.value.getType()) {
    case Value::Kind::boolean:
        return Value(preferences.getBool(pair.key, pair.value.asBool()));
    case Value::Kind::text:
        return Value(preferences.getString(pair.key, pair.value.asString()));
    default:
        return Value(preferences.getInt(pair.key, pair.value.asInt()));
    }
}

} // namespace

const std::vector<WPair>& UserDefaultNetDataCenter::getInitialValues()
{
    static const std::vector<WPair> values = {
        // matches and lessons
        {"totalGameV3X", 0},
        {"winGameV3X", 0},
        {"totalMatchV3X", 0},
        {"winMatchV3X", 0},
        {"unlock_stage", 1},
        {"highRankNum", 0},
        {"tournamentWinV3X", 0},
        {"currentDifficulty", 0},
        {"middleHitTeached", false},
        {"qualityHitTeached", false},
        // offers, days and the account
        {"hasBuyStartPackage", false},
        {"newStartPackageTime", "0"},
        {"fbShareReward", false},
        {"newVersionRated", false},
        {"SignDay_5", 0},
        {"SignDayTotal", 0},
        {"DailyGiftGetted", false},
        {"unlock_talent_stage", false},
        {"tournamentPlayRound", -1},
        {"DailyTaskDay", ""},
        {"noAD", false},
        {"buySpecialContinueLose", false},
        {"buySpecialPlayOff", false},
        {"userDataNeedToUpload", false},
        {"UserDefaults_CountOfWatchedVideoAds", 0},
        {"hasBoughtChampionPackage", false},
        {"UserDefault_PhysicalPowerValue", -1},
        {"StartUnlockTimeForPhysicalPower", "-1"},
        {"UserDefaults_TargetTimeForWatchVideos", -1},
        {"tutorialProgress", 0},
        {"tutorial2019Finished", false},
        {"oldPlayerShouldUploadAchiveOnce", true},
        {"ChestItemsCounted", false},
        {"hasGotBindThirdPartyAccountRewards", false},
        {"TrophyChest_CollectedID", -1},
        {"TaskReceipt", ""},
        {"TakenOnceTasksDomestic", ""},
        {"TakenOnceTasksOversea", ""},
        {"UpgradeRewardsTaken", false},
        {"WonChest", -1},
        {"LevelChest", -1},
        {"UnseenPrize", ""},
        {"LastChest", ""}, // what it held; the server's own
        // the world cup
        {"curWorldCupChallengenum", 3},
        {"curWorldCupStage", -1},
        {"isclear", false},
        {"curWorldCupCURLEVEL", 0},
        {"WorldcupFailure", -1},
        {"WorldCupGivenUp", false},
        {"curWorldCupDan", 0},
        {"MyWorldCupDan", 0},
        {"WorldcupUnlock", 0},
        {"WroldCupTeamId", 13},
        {"WroldCupIsShowGx", false},
        {"WroldCupIsReward", false},
        {"israndom", false},
        {"WroldCupNewresult", -1},
        {"isFirstEnterWorldCup", true},
        // events
        {"Anniversary2019Sign", "00000000"},
        {"NationalDay2019Task1", 0},
        {"NationalDay2019Task2", 0},
        {"NationalDay2019Task3", 0},
        {"NationalDay2019Task4", 0},
        {"NationalDay2019Task5", 0},
        {"NationalDay2019Task6", 0},
        {"NationalDay2019Task7", 0},
        {"NationalDay2019HasGetReward", "0000000"},
        {"NationalDay2019HasGetPoint", "00000"},
        {"NationalDay2019Point", 0},
        {"Chrismas2019Lottery", "0000"},
        {"countOfGetRewardsFromHalloween2019Mail", 0},
        {"Chrismas2019LotteryFree", true},
        {"Chrismas2019LotteryDiamond", true},
        {"Chrismas2019LotteryCout", 0},
        {"countOfBoughtHalloween2019Package", 0},
        {"UpgradeRankLvlAnim", false},
        {"IsFirstLoginToday", false},
        {"PPLastConsumeTime", 0},
        {"LevelPPCnt", 5},
        {"hasReceivedBetaVersionCompensation", false},
        // The server is used to be asked three times.
        {"IsFirstLoginToday", false},
        {"IsFirstLoginToday", false},
        {"SignDaysReward", "000000"},
    };
    return values;
}

UserDefaultNetDataCenter& UserDefaultNetDataCenter::getInstance()
{
    if (!instance)
        instance = std::make_unique<UserDefaultNetDataCenter>();
    return *instance;
}

void UserDefaultNetDataCenter::destroyInstance()
{
    instance.reset();
}

void UserDefaultNetDataCenter::preGetAllNetUserDefault(const Done& done)
{
    Senders::sendMsg_userDefaultGet("preGetAllNetUserDefault", getInitialValues(),
                                    [done](bool success, const std::vector<WPair>& values) {
                                        if (success) {
                                            setAllLocal(values);
                                            TutorialTools::finishAll();
                                        }
                                        answer(done, success);
                                    });
}

void UserDefaultNetDataCenter::setAllLocal(const std::vector<WPair>& values)
{
    auto& mirror = getInstance().mirror;
    mirror.clear();
    for (const WPair& pair : values)
        mirror[pair.key] = pair.value;
}

engine::Value UserDefaultNetDataCenter::getDataForKey(const std::string& key,
                                                      const Value& otherwise)
{
    const auto& mirror = getInstance().mirror;
    const auto found = mirror.find(key);
    return found == mirror.end() ? otherwise : found->second;
}

void UserDefaultNetDataCenter::setDataForKey(const std::string& key, const Value& value,
                                             const Done& done, bool spinner)
{
    if (!getInstance().mirror.contains(key))
        return;
    Senders::sendMsg_userDefaultSet(
        "setDataForKey", WPair(key, value),
        [key, value, done](bool success) {
            if (success)
                setDataForKeyLocal(key, value);
            answer(done, success);
        },
        spinner);
}

void UserDefaultNetDataCenter::setDataForKey(const std::vector<WPair>& values, const Done& done,
                                             const std::string& eventSuffix)
{
    Senders::sendMsg_userDefaultSet("setDataForKeys" + eventSuffix, values,
                                    [values, done](bool success) {
                                        if (success)
                                            for (const WPair& pair : values)
                                                setDataForKeyLocal(pair.key, pair.value);
                                        answer(done, success);
                                    });
}

void UserDefaultNetDataCenter::setDataForKeyAtOnce(const std::string& key, const Value& value)
{
    setDataForKeyLocal(key, value);
    setDataForKey(key, value, {}, false);
}

void UserDefaultNetDataCenter::setDataForKeyLocal(const std::string& key, const Value& value)
{
    auto& mirror = getInstance().mirror;
    if (const auto found = mirror.find(key); found != mirror.end())
        found->second = value;
}

void UserDefaultNetDataCenter::getUserDefault(const std::string& key, const Value& otherwise,
                                              const std::function<void(bool, const Value&)>& done)
{
    Senders::sendMsg_userDefaultGet("getUserDefault" + key, WPair(key, otherwise),
                                    [done](bool success, const std::vector<WPair>& values) {
                                        answer(done, success, success ? values[0].value : Value());
                                    });
}

std::vector<WPair> UserDefaultNetDataCenter::firstLoginUpload()
{
    std::vector<WPair> sent;
    for (const std::vector<WPair>& together : valuesOfOldSaves()) {
        std::vector<WPair> stored;
        std::vector<double> here, account;
        bool anything = false;
        for (const WPair& pair : together) {
            stored.emplace_back(pair.key, storedHere(pair));
            anything = anything || stored.back().value != pair.value;
            here.push_back(stored.back().value.asDouble());
            account.push_back(getDataForKey(pair.key, pair.value).asDouble());
        }
        if (anything && here > account)
            std::ranges::move(stored, std::back_inserter(sent));
    }
    setDataForKey(sent, {});
    return sent;
}
