#include "Classes/Scenes/Season/LevelActivityLevelPanel.h"

#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Scenes/Season/LevelActivityLevelDetails.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <cmath>
#include <cstdio>

using namespace engine;
using Config = LevelActivityConfigDataMgr;

namespace {

std::string numbered(const char* name, int number)
{
    char text[40];
    std::snprintf(text, sizeof text, "%s%02i", name, number);
    return text;
}

const NameSpace_LevelActivity::LevelActivityBasicInfo& getPages()
{
    return Config::getLevelActiviyModel().levelActivityBasicInfo;
}

} // namespace

bool LevelActivityLevelPanel::init(std::function<void(int)> tapped)
{
    onTapped = std::move(tapped);
    initRootNode("ANIMATIONS/T/LevelActivityLevelPanel.csb");
    const Color color = Config::getLevelActiviyModel().levelActiviyUI.levelProgressColor.toColor();
    for (int place = 0; place < getPages().countOfLevelsInSection; ++place) {
        nodeNamed<LevelActivityLevelDetails>(this, numbered("Level", place))
            ->initAfterLoadFromCsb([this, place] {
                onTapped(getPages().firstLevelIndex + section * getPages().countOfLevelsInSection +
                         place);
            });
        nodeNamed(nodeNamed(this, numbered("LevelProgressBg", place)), "LevelProgressTint")
            ->setColor(color);
    }
    return true;
}

int LevelActivityLevelPanel::getPlace(int level) const
{
    return level - getPages().firstLevelIndex - section * getPages().countOfLevelsInSection;
}

LevelActivityLevelDetails* LevelActivityLevelPanel::getLevel(int level)
{
    const int place = getPlace(level);
    return place < 0 || place >= getPages().countOfLevelsInSection
               ? nullptr
               : nodeNamed<LevelActivityLevelDetails>(this, numbered("Level", place));
}

void LevelActivityLevelPanel::refreshUI(int shown, int toAnimate)
{
    section = shown;
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    for (int place = 0; place < getPages().countOfLevelsInSection; ++place) {
        const int number =
            getPages().firstLevelIndex + section * getPages().countOfLevelsInSection + place;
        const SeasonLevel* level = season.getLevel(number);
        Node* link = nodeNamed(this, numbered("LevelProgressBg", place));
        getLevel(number)->setVisible(level != nullptr);
        link->setVisible(season.getLevel(number + 1) != nullptr);
        if (!level)
            continue;
        layOut(place);
        refreshLevel(number, toAnimate);
        Node* fill = nodeNamed(link, "LevelProgressTint");
        fill->stopAllActions();
        fill->setScaleX(level->FinishState != SeasonLevel::open && number != toAnimate ? 1 : 0);
    }
}

void LevelActivityLevelPanel::refreshLevel(int number, int toAnimate)
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    const SeasonLevel* level = season.getLevel(number);
    LevelActivityLevelDetails* shown = getLevel(number);
    if (!level || !shown)
        return;
    if (number == toAnimate) {
        SeasonLevel before = *level;
        before.FinishState = SeasonLevel::open;
        shown->refreshUI(before, true);
    } else {
        shown->refreshUI(*level, toAnimate == 0 && number == season.getCurrentLevelIndex());
    }
}

// A link runs from the middle of its level to the middle of the next one, also on the next page.
void LevelActivityLevelPanel::layOut(int place)
{
    const bool isLast = place + 1 == getPages().countOfLevelsInSection;
    const Vec2 from = Config::getLevelActivityPosition(section, place);
    Vec2 to = isLast ? Config::getLevelActivityPosition(section + 1, 0)
                     : Config::getLevelActivityPosition(section, place + 1);
    if (isLast)
        to.x += size.width;
    const Vec2 way = {to.x - from.x, to.y - from.y};
    nodeNamed(this, numbered("Level", place))->setPosition(from);
    Node* link = nodeNamed(this, numbered("LevelProgressBg", place));
    link->setPosition(from);
    link->setRotation(-std::atan2(way.y, way.x) * 180 / 3.14159265f);
    const Size length = {std::hypot(way.x, way.y), link->getContentSize().height};
    link->setContentSize(length);
    Node* fill = nodeNamed(link, "LevelProgressTint");
    fill->setContentSize(length);
}

void LevelActivityLevelPanel::playAnimProgressFromLevelToNext(int level)
{
    constexpr float seconds = 0.35f;
    if (!getLevel(level))
        return;
    nodeNamed(nodeNamed(this, numbered("LevelProgressBg", getPlace(level))), "LevelProgressTint")
        ->runAction(scaleTo(seconds, 1, 1));
}
