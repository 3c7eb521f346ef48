#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <memory>

namespace {

// What a new player has.
const std::map<std::string, engine::Value>& defaults()
{
    using V = engine::Value;
    static const std::map<std::string, V> values = {
        // matches
        {"totalGameV3X", V(0)},
        {"winGameV3X", V(0)},
        {"totalMatchV3X", V(0)},
        {"winMatchV3X", V(0)},
        {"unlock_stage", V(1)},
        {"highRankNum", V(0)},
        {"UpgradeRankLvlAnim", V(false)},
        {"tournamentWinV3X", V(0)},
        {"tournamentPlayRound", V(-1)},
        {"currentDifficulty", V(0)},
        // lessons
        {"middleHitTeached", V(false)},
        {"qualityHitTeached", V(false)},
        {"tutorialProgress", V(0)},
        {"tutorial2019Finished", V(false)},
        // days
        {"DailyTaskDay", V("")},
        {"SignDay_5", V(0)},
        {"SignDayTotal", V(0)},
        {"SignDaysReward", V("000000")},
        {"DailyGiftGetted", V(false)},
        {"IsFirstLoginToday", V(false)},
        // the shop and the account
        {"hasBuyStartPackage", V(false)},
        {"newStartPackageTime", V("0")},
        {"hasBoughtChampionPackage", V(false)},
        {"countOfBoughtHalloween2019Package", V(0)},
        {"buySpecialContinueLose", V(false)},
        {"buySpecialPlayOff", V(false)},
        {"noAD", V(false)},
        {"fbShareReward", V(false)},
        {"hasGotBindThirdPartyAccountRewards", V(false)},
        {"userDataNeedToUpload", V(false)},
        {"oldPlayerShouldUploadAchiveOnce", V(true)},
        {"unlock_talent_stage", V(false)},
        {"TrophyChest_CollectedID", V(-1)},
        {"UserDefaults_CountOfWatchedVideoAds", V(0)},
        {"UserDefaults_TargetTimeForWatchVideos", V(-1)},
        // stamina
        {"UserDefault_PhysicalPowerValue", V(-1)},
        {"StartUnlockTimeForPhysicalPower", V("-1")},
        {"PPLastConsumeTime", V(0)},
        {"LevelPPCnt", V(5)},
        // the world cup
        {"curWorldCupChallengenum", V(3)},
        {"curWorldCupStage", V(-1)},
        {"isclear", V(false)},
        {"curWorldCupCURLEVEL", V(0)},
        {"WorldcupFailure", V(-1)},
        {"curWorldCupDan", V(0)},
        {"MyWorldCupDan", V(0)},
        {"WorldcupUnlock", V(0)},
        {"WroldCupTeamId", V(13)},
        {"WroldCupIsShowGx", V(false)},
        {"WroldCupIsReward", V(false)},
        {"israndom", V(false)},
        {"WroldCupNewresult", V(-1)},
        {"isFirstEnterWorldCup", V(true)},
        // events
        {"Anniversary2019Sign", V("00000000")},
        {"NationalDay2019Task1", V(0)},
        {"NationalDay2019Task2", V(0)},
        {"NationalDay2019Task3", V(0)},
        {"NationalDay2019Task4", V(0)},
        {"NationalDay2019Task5", V(0)},
        {"NationalDay2019Task6", V(0)},
        {"NationalDay2019Task7", V(0)},
        {"NationalDay2019HasGetReward", V("0000000")},
        {"NationalDay2019HasGetPoint", V("00000")},
        {"NationalDay2019Point", V(0)},
        {"Chrismas2019Lottery", V("0000")},
        {"Chrismas2019LotteryFree", V(true)},
        {"Chrismas2019LotteryDiamond", V(true)},
        {"Chrismas2019LotteryCout", V(0)},
    };
    return values;
}

std::unique_ptr<UserDefaultNetDataCenter> instance;

} // namespace

UserDefaultNetDataCenter& UserDefaultNetDataCenter::getInstance()
{
    if (!instance) {
        instance = std::make_unique<UserDefaultNetDataCenter>();
        instance->mirror = defaults();
    }
    return *instance;
}

void UserDefaultNetDataCenter::destroyInstance()
{
    instance.reset();
}

engine::Value UserDefaultNetDataCenter::getDataForKey(const std::string& key,
                                                      const engine::Value& otherwise)
{
    const auto& mirror = getInstance().mirror;
    const auto found = mirror.find(key);
    return found == mirror.end() ? otherwise : found->second;
}

void UserDefaultNetDataCenter::setDataForKey(const std::string& key, const engine::Value&,
                                             const Done& done, bool)
{
    if (done && getInstance().mirror.contains(key))
        done(false);
}

void UserDefaultNetDataCenter::setDataForKey(const std::vector<WPair>& values, const Done& done,
                                             const std::string&)
{
    if (done && !values.empty())
        done(false);
}

void UserDefaultNetDataCenter::setDataForKeyLocal(const std::string& key,
                                                  const engine::Value& value)
{
    auto& mirror = getInstance().mirror;
    if (const auto found = mirror.find(key); found != mirror.end())
        found->second = value;
}
