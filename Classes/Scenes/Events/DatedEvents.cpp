#include "Classes/Scenes/Events/DatedEvents.h"

#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Scenes/Season/LevelActivitySummary.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"

namespace {

constexpr DatedEvent events[] = {
    // NOT_BUILT_YET: the anniversary's sign-in.

    // NOT_BUILT_YET: the anniversary's tasks, and their summary.

    // NOT_BUILT_YET: National Day.

    // The season's summary
    {"LevelActivitySummary", nullptr, nullptr, LevelActivitySummary::isCanPopOut, nullptr,
     [](const std::function<void(bool)>& closed) {
         if (!LevelActivityDataManager::isReachedUserLevel())
             return false;
         LevelActivitySummary::createAndAddToScene([closed] { closed(true); });
         return true;
     },
     nullptr},

    // NOT_BUILT_YET: the season's letter, and its package where the main menu has it.

    // NOT_BUILT_YET: the double diamonds of Christmas, and its wheel.

    // The season's map
    {"LevelActivityEntryIcon", "LevelActivityEntryIcon.csb", "MainButton",
     [] {
         const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
         return LevelActivityDataManager::isReachedUserLevel() &&
                season.getActiviyStage() == LevelActivityDataManager::playable;
     },
     LevelActivityUtils::replaceSceneToLevelActivityMain, nullptr,
     [] { return LevelActivityDataManager::getInstance().countReady(); }},
};

} // namespace

std::span<const DatedEvent> getDatedEvents()
{
    return events;
}
