#include "Classes/Scenes/Season/LevelActivityUtils.h"

#include "Classes/Character/Equip.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Economy/ChestInfoModel.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityReward.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/Season/LevelActivityMainLayerV5.h"
#include "engine/files/Preferences.h"
#include "engine/ui/Scrolling.h"

using namespace engine;

namespace {

constexpr std::int64_t day = 86400, tellsFrom = 99 * day, soon = 3 * day;
constexpr int soonText = 832, openText = 833, unlockText = 622;
constexpr int lobbyBubble = 0;
constexpr float lobbySeconds = 10;

std::string tutorialKey()
{
    return LevelActivityConfigDataMgr::getUserDefaultKey("hasCompletedStepOfTutorial");
}

} // namespace

Scene* LevelActivityUtils::createSceneOfLevelActivityMain()
{
    Scene* scene = Scene::create();
    scene->addChild(LevelActivityMainLayerV5::create(), 0, LevelActivityMainLayerV5::tag);
    return scene;
}

void LevelActivityUtils::replaceSceneToLevelActivityMain()
{
    Loading::fadeTo(Layers::levelActivity);
}

std::string LevelActivityUtils::getTimeLeft()
{
    const std::int64_t left =
        LevelActivityDataManager::getInstance().getLeftedSeconds_PlayableOver();
    return left < 0 || left > tellsFrom
               ? ""
               : CommonUtils::getLocalizedTimeString_daysOrSeconds(int(left));
}

LevelActivityUtils::Prizes LevelActivityUtils::getPrizes(const SeasonTreasure& treasure)
{
    const ChestInfoModel chest = ChestInfoModel::read(treasure.RewardID);
    Prizes prizes;
    if (chest.diamonds.minimumOutputCount > 0)
        prizes.emplace_back("diamondCOIN.png",
                            "+" + getNumString(chest.diamonds.minimumOutputCount));
    if (chest.equipSpecific.equipType != EquipType::none) {
        Equip item;
        item.init(chest.equipSpecific.equipType, chest.equipSpecific.equipId);
        prizes.emplace_back(item.getPictureName(), "+1");
    }
    return prizes;
}

LevelActivityUtils::Prizes LevelActivityUtils::getPrizes(const SeasonLevel& level)
{
    const std::string picture = LevelActivityReward::getPicture(level);
    return picture.empty() ? Prizes{}
                           : Prizes{{picture, LevelActivityReward::getAmountText(level)}};
}

Tips* LevelActivityUtils::createTips(int kind, float seconds, int level, const Prizes& prizes)
{
    constexpr float pictureSize = 40, lineHeight = 36;
    constexpr int textSize = 24;
    constexpr Color color = {9, 56, 121};
    Tips* tips = Tips::create();
    tips->setTipsWithAutoClose(kind, "", seconds, false);
    Node* place = nodeNamed(tips, "TipsText");

    std::string words = getStringWithId(unlockText);
    if (const auto at = words.find("%s"); at != std::string::npos)
        words.replace(at, 2, getNumString(level));
    const auto size = float(getFontSize(textSize));
    RichText* first = RichText::create();
    first->pushText(color, 255, words, getFont(), size);
    RichText* second = RichText::create();
    for (const auto& [picture, amount] : prizes) {
        Node* room = Node::create();
        room->setContentSize({pictureSize, pictureSize});
        Sprite* sprite = Sprite::create(picture);
        const Size full = sprite->getContentSize();
        if (const float longest = std::max(full.width, full.height); longest > 0)
            sprite->setScale(pictureSize / longest);
        sprite->setPosition(pictureSize / 2, pictureSize / 2);
        room->addChild(sprite);
        second->pushNode(room);
        if (!amount.empty())
            second->pushText(color, 255, " " + amount, getFont(), size);
    }
    const float apart = prizes.empty() ? 0 : lineHeight / 2;
    for (const auto& [line, y] : {std::pair(first, apart), std::pair(second, -apart)}) {
        line->formatText();
        line->setAnchorPoint({0.5f, 0.5f});
        line->setPosition(place->getPosition().x, place->getPosition().y + y);
        place->getParent()->addChild(line);
    }
    return tips;
}

Tips* LevelActivityUtils::getLevelActivityOpenTips()
{
    static bool decided;
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    if (decided || !LevelActivityDataManager::isReachedUserLevel())
        return nullptr;
    decided = true;
    const bool isOpen = season.getLeftedSeconds_PlayableBegin() < 1;
    if (season.getLeftedSeconds_PlayableOver() < 1 || isCompletedLevelActivityTutorial() ||
        season.getLeftedSeconds_PlayableBegin() > soon)
        return nullptr;
    Tips* tips = Tips::create();
    tips->setTips(lobbyBubble, isOpen ? openText : soonText, 0.8f, lobbySeconds);
    return tips;
}

bool LevelActivityUtils::isCompletedLevelActivityTutorial()
{
    return preferences().getBool(tutorialKey());
}

void LevelActivityUtils::setHasCompletedLevelActivityTutorial()
{
    preferences().setBool(tutorialKey(), true);
    preferences().flush();
}
