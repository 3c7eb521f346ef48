#include "Classes/Core/CommonUtils.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/MainMenu/FlyToCounter.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Value.h"
#include "engine/data/CppSQLite3.h"
#include "engine/data/Json.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Scrolling.h"
#include "engine/ui/Widgets.h"

#include <array>
#include <cstdio>

namespace {

constexpr int onTop = 999;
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

// Null when the file is missing. `done` comes in any case.
LoadEffect* playReward(const std::string& file, const std::string& animation,
                       const CommonUtils::Done& done)
{
    LoadEffect* effect = LoadEffect::create(file);
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!effect || !scene) {
        answer(done);
        return nullptr;
    }
    effect->setPosition(m_screenSize.width / 2, m_screenSize.height / 2);
    scene->addChild(effect, onTop);
    effect->setEndCallBack(done);
    effect->playThenDelete(animation);
    return effect;
}

// The picture tells the counter to which it flies.
LoadEffect* playCurrency(int amount, const std::string& file, const std::string& animation,
                         const std::string& text, const std::string& picture,
                         const CommonUtils::Done& done)
{
    LoadEffect* effect = playReward(file, animation, done);
    if (!effect)
        return nullptr;
    nodeNamed<engine::Text>(effect, text)->setString("+" + std::to_string(amount));
    flyToCounter(picture, effect->getPosition());
    return effect;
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
    return std::to_string(seconds / secondsOfDay + 1) + " " + getStringWithId(304);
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

void CommonUtils::makeNodeAutoResizeToItsParentWidthWithMargin(engine::Node* node, float margin)
{
    const engine::Node* parent = node->getParent();
    const float width = node->getContentSize().width;
    if (parent && width > parent->getContentSize().width)
        node->setScale((parent->getContentSize().width - 2 * margin) / width);
}

void CommonUtils::registerClassWithName(const std::string& name, engine::NodeReader* (*reader)())
{
    engine::registerNodeReader(name + "Reader", reader);
}

engine::Node* CommonUtils::registerClassWithNameAndCreateNodeFromCsb(
    const std::string& name, engine::NodeReader* (*reader)(), const std::string& sceneFile)
{
    registerClassWithName(name, reader);
    return engine::loadScene(sceneFile);
}

bool CommonUtils::isTouchedNode(const engine::Node* node, const engine::Touch& touch)
{
    const engine::Size size = node->getContentSize();
    return engine::Rect{0, 0, size.width, size.height}.contains(
        node->convertToNodeSpace(touch.location));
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

void CommonUtils::playGetGoldCoinsAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "coin", "coinNumText", "Icon-Golds.png", done);
}

void CommonUtils::playGetTicketsAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "ticket", "coinNumText", "Ticket Icon.png", done);
}

void CommonUtils::playGetBadmintonBallAnim(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "badmintonBall", "coinNumText", "", done);
}

void CommonUtils::playGetLevelActivityPhysicalPower(int amount, const Done& done)
{
    playCurrency(amount, "CoinReward.csb", "levelPhysicalPower", "coinNumText", "", done);
}

void CommonUtils::playGetDiamondsAnim(int amount, const Done& done)
{
    if (LoadEffect* effect = playCurrency(amount, "DiamondsReward.csb", "diamond",
                                          "diamondsNumText", "diamondCOIN.png", done))
        playTimeline(nodeNamed(effect, "ANM_diamondNode"), "ANIMATIONS/T/ANM_diamond.csb",
                     "DiamondAnim");
}

void CommonUtils::playGetEquipsAnim(const std::string& icon, const std::string& name, int blocks,
                                    const Done& done)
{
    SoundControl::sharedCenter().myPlayEffect("ChestReward-Special");
    LoadEffect* effect = playReward("EquipReward.csb", "Open", done);
    if (!effect)
        return;
    auto* title = nodeNamed<engine::Text>(effect, "equipName");
    title->setFontName(getFont());
    title->setString(name);
    nodeNamed<engine::Sprite>(effect, "RewardSp")->setPicture(icon);
    if (blocks < 1)
        return;
    const engine::Color white;
    const auto size = static_cast<float>(getFontSize(30));
    engine::RichText* text = engine::RichText::create();
    text->pushText(white, 255, getStringWithId(816) + std::to_string(blocks), getFont(), size,
                   true);
    text->pushImage("smallICON_equipment.png");
    text->pushText(white, 255, getStringWithId(817), getFont(), size, true);
    nodeNamed(effect, "textNode")->addChild(text);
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

void CommonUtils::purchaseSkuWithCallback(const std::string& sku,
                                          const std::function<void(kPurchaseResult)>& done)
{
    engine::Ptr<Waiting> spinner = Waiting::create();
    if (engine::Scene* scene = engine::Director::get().getRunningScene())
        scene->addChild(spinner.get(), onTop);
    ADSdk::getInstance().purchaseSku(sku, [spinner, done](kPurchaseResult result) {
        spinner->removeFromParent();
        answer(done, result);
    });
}
