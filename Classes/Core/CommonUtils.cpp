#include "Classes/Core/CommonUtils.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/TextPattern.h"
#include "engine/base/Value.h"
#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"

#include <array>
#include <cstdio>

namespace {

constexpr int secondsOfDay = 86400;
constexpr int coinsForADiamond = 25;

struct TalentTexts {
    int name, description;
};
constexpr std::array<TalentTexts, talentTypeCount> talentTexts = {{{378, 357},
                                                                   {379, 358},
                                                                   {386, 365},
                                                                   {387, 366},
                                                                   {388, 367},
                                                                   {382, 361},
                                                                   {389, 368},
                                                                   {385, 364},
                                                                   {390, 369},
                                                                   {391, 370},
                                                                   {384, 363},
                                                                   {380, 359},
                                                                   {381, 360},
                                                                   {392, 371},
                                                                   {393, 372},
                                                                   {394, 373},
                                                                   {395, 374},
                                                                   {383, 362}}};
constexpr TalentTexts noTalentTexts = {396, 396};

TalentTexts textsOf(int type)
{
    return type >= 0 && type < talentTypeCount ? talentTexts[type] : noTalentTexts;
}

std::string now(const char* format)
{
    const std::tm time = engine::localCalendar(Global::getTimeNowSecondsSince1970_COMMON());
    char text[64];
    return std::string(text, std::strftime(text, sizeof text, format, &time));
}

std::string colorOf(int index, const std::array<const char*, 3>& colors)
{
    if (index == -1)
        index = static_cast<int>(engine::randomFloat() * 99999) % 3;
    return index >= 0 && index < 3 ? colors[index] : "error";
}

} // namespace

std::string CommonUtils::getVersionStringForShowing()
{
    return "v" + std::to_string(dataVersion) + "." + std::to_string(netCodeVersion) + "." +
           std::to_string(versusVersion);
}

std::string CommonUtils::getCurrentDateString()
{
    return now("%Y-%m-%d_%H:%M:%S");
}

std::string CommonUtils::getCurrentDateString_YMD()
{
    return now("%Y-%m-%d");
}

std::string CommonUtils::getLocalizedTimeStringWithTimeInSeconds(int seconds)
{
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60,
                  seconds % 60);
    return text;
}

std::string CommonUtils::getLocalizedTimeString_daysOrSeconds(int seconds)
{
    if (seconds <= secondsOfDay)
        return getLocalizedTimeStringWithTimeInSeconds(seconds);
    constexpr int daysText = 3470;
    return engine::fillText(getStringWithId(daysText), seconds / secondsOfDay + 1);
}

std::string CommonUtils::getHairColor(int index)
{
    return colorOf(index, {"black", "orange", "yellow"});
}

std::string CommonUtils::getSkinColor(int index)
{
    return colorOf(index, {"black", "brown", "white"});
}

int CommonUtils::getLocalizedTalentTypeStringId(int talentType)
{
    return textsOf(talentType).name;
}

int CommonUtils::getLocalizedTalentTypeDescriptionStringId(int talentType)
{
    return textsOf(talentType).description;
}

int CommonUtils::getNeededDiamondsCountToBuyCoins(int coins)
{
    return (coins + coinsForADiamond - 1) / coinsForADiamond;
}

int CommonUtils::getRandomInt(int low, int high)
{
    return GameUtils::randomNum(low, high);
}

std::string CommonUtils::getSqlStringFromValue(const engine::Value& value)
{
    using Kind = engine::Value::Kind;
    switch (value.getType()) {
    case Kind::byte:
    case Kind::integer:
    case Kind::boolean:
        return std::to_string(value.asInt());
    case Kind::unsignedInteger:
        return std::to_string(value.asUnsignedInt());
    case Kind::real:
    case Kind::doubleReal:
        return std::to_string(value.asDouble());
    case Kind::text:
        return engine::sqlText(value.asString());
    default:
        return "";
    }
}

std::string CommonUtils::getLeafJsonStringFromContainerJsonStringWithKey(const std::string& json,
                                                                         const std::string& key)
{
    const auto container = engine::Json::parse(json);
    return container && container->has(key) ? (*container)[key].write() : "";
}

std::vector<std::string>
CommonUtils::getLeafJsonStringVectorFromContainerJsonStringWithKey(const std::string& json)
{
    std::vector<std::string> elements;
    const auto container = engine::Json::parse(json);
    if (container && container->isArray())
        for (const engine::Json& element : container->elements())
            elements.push_back(element.write());
    return elements;
}

void CommonUtils::notifyMenuLayerChangedCoreData()
{
    DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
}

void CommonUtils::gotoTaskWithGoalType(int goal)
{
    constexpr int lobby = 6;
    DispatchMessageManager::dispatchMessage_MainLayer(goal == 8    ? 9
                                                      : goal == 9  ? 5
                                                      : goal == 10 ? 7
                                                                   : lobby);
}

void CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(
    int chestId, const Done& closed, const std::function<void(bool success)>& done,
    bool mayDoubleDiamonds)
{
    OpenChestAwardDistributeManager::distributeAwardsAndPopOutOpenChestLayerWithChestId_network(
        chestId, done, closed, mayDoubleDiamonds);
}

bool CommonUtils::makePlayerWearEquip_local(const Equip& item)
{
    if (!item.isOwned())
        return false;
    makePlayerWearEquip_raw_local(item);
    return true;
}

void CommonUtils::makePlayerWearEquip_raw_local(const Equip& item)
{
    CharacterData& player = *Global::In().m_player;
    player.worn(item.getEquipType()).setUseState(false);
    player.useEquip(item);
    item.setUseState(true); // he may have worn it before
}

void CommonUtils::makePlayerWearEquip_network(const Equip& item,
                                              const std::function<void(bool success)>& done)
{
    item.setUseState_network(true, [item, done](bool success) {
        if (success)
            makePlayerWearEquip_raw_local(item);
        answer(done, success);
    });
}

void CommonUtils::makePlayerTryEquip(const Equip& item)
{
    Global::In().m_player->tryEquip(item);
}
