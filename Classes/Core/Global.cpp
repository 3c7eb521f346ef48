#include "Classes/Core/Global.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Character/Equip.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/Core/Settings.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/TournamentBracket.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/ChestRewardData.h"
#include "Classes/Economy/StoreProducts.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/NetSystem/Connection/NetTimeSys.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "engine/files/Preferences.h"
#include "engine/files/PropertyList.h"

#include <array>
#include <vector>

std::string musicTrack = "MainMusic1";

namespace {

std::unique_ptr<Global> instance;

} // namespace

Global::Global() = default;
Global::~Global() = default;

Global& Global::In()
{
    if (!instance)
        instance.reset(new Global);
    return *instance;
}

void Global::destroyInstance()
{
    instance.reset();
}

void Global::initData()
{
    m_isPlayOff = false;
    m_isNewDay = false;
    m_keyBackControl = std::make_unique<KeyBackControl>();
    m_taskCenter.reset();
    m_player.reset();
    musicTrack = "MainMusic" + std::to_string(SoundControl::getTrack());
    initPurchase();
}

void Global::initPlayerData()
{
    m_player = std::make_shared<CharacterData>();
    m_player->initData();
    m_opponent.reset();
}

void Global::preHandelTask()
{
    preHandelTask_network({});
}

void Global::preHandelTask_network(const std::function<void(bool success)>& done)
{
    m_taskCenter = std::make_unique<TaskCenter>(done);
}

bool Global::isPlayerMale() const
{
    return m_player ? m_player->isMale : GameDataBaseManager::getInstance().getUserInfo().Sex == 1;
}

void Global::setPlayerRankPoints(int points)
{
    if (m_player)
        m_player->rankPoints = points;
}

int Global::getTimeNowSecondsSince1970_COMMON()
{
    return static_cast<int>(NetTimerCenter::getTimeSince1970InSeconds());
}

int Global::getDaysFromCreateAccount()
{
    const std::int64_t seconds =
        NetTimeSys::getRealTime() - midnightBefore(NetDataCenter::getUserLogin().Create_time);
    const int days = static_cast<int>(seconds / 86400);
    return days < 7 ? days + 1 : 0;
}

int Global::getDefaultLanguageType()
{
    // The desktop program can be told another one.
    const int language = static_cast<int>(
        MultiLanguageUtils::findLanguage(getSetting("language")).value_or(MyLanguageType::cn));
    engine::preferences().setInt("language", language);
    return language;
}

void Global::initLanguage()
{
    MultiLanguageUtils::setCurrentLanguageType(
        static_cast<MyLanguageType>(getDefaultLanguageType()));
}

std::string Global::getOsTypeString(EN_OPERATING_SYSTEM_TYPE type)
{
    constexpr std::array<const char*, 4> names = {"ad_gg", "ad_kl", "ios", "win"};
    return names.at(static_cast<std::size_t>(type));
}

void Global::initPurchase()
{
    storeProducts::initPurchase();
}
std::string Global::getPrice(const std::string& sku)
{
    return storeProducts::getPrice(sku);
}
int Global::getPriceInUSD(const std::string& sku)
{
    return storeProducts::getPriceInUSD(sku);
}
void Global::sendAjustPurchaseStartEvent(const std::string& sku)
{
    storeProducts::sendPurchaseStart(sku);
}

void Global::sendBothEvent(const std::string& name)
{
    const auto tokens = engine::readTexts("adjustKey.xml");
    const auto found = tokens.find(name);
    ADSdk::getInstance().sendAdjustEvent(found == tokens.end() ? "" : found->second);
}

ChestRewardData Global::getEquipFromQuality(int quality)
{
    RandomCenter& random = RandomCenter::In();
    const auto kind = static_cast<EquipType>(random.getRandOfEvent(0) % 6);
    std::vector<int> candidates;
    for (const auto& [ID, item] : GameDataBaseManager::getInstance().getItems(kind).base)
        if (item.Quality == quality && item.UnlockType < 2)
            candidates.push_back(ID);
    if (candidates.empty())
        return {};
    return getEquipFromId(kind, candidates[random.getRandOfEvent(0) % candidates.size()]);
}

ChestRewardData Global::getEquipFromId(EquipType kind, int ID)
{
    Equip item;
    item.init(kind, ID);
    ChestRewardData reward;
    reward.imageName = item.getPictureName();
    reward.count = 1;
    reward.itemName = item.getMutiLanguageName();
    reward.quality = item.getQuality();
    if (!item.isOwned()) {
        item.own_network({});
        return reward;
    }
    reward.turnedToBlocks = true;
    reward.blocksImageName = "equipmentsCOIN.png";
    reward.blocksCount = item.getBlockNum();
    GameDataBaseManager::getInstance().addBlock(reward.blocksCount, "chest");
    return reward;
}
