#include "Classes/Scenes/Events/DatedEvents.h"

#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/AnniversaryActivity.h"
#include "Classes/Events/AnniversaryDataManager.h"
#include "Classes/Events/AnniversaryUtils.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Events/AnniversaryLayer.h"
#include "Classes/Scenes/Events/AnniversaryMainLayer.h"
#include "Classes/Scenes/Events/LotteryLayer.h"
#include "Classes/Scenes/Events/NationalDayLayer.h"
#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"
#include "Classes/Scenes/Events/SpecialActivity_Christmas2019DoubleGems.h"
#include "Classes/Scenes/Season/LevelActivitySummary.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

#include <utility>

namespace {

using Closed = std::function<void(bool goesOn)>;

constexpr int noticeAbove = 200, popUpAbove = 150;
constexpr int firstLevel = 4;

bool isFarEnough()
{
    return GameDataBaseManager::getInstance().getUserLevel() >= firstLevel;
}

bool isSignInOn()
{
    return isFarEnough() && AnniversaryActivity::isOpen();
}

bool areTasksOn()
{
    return isFarEnough() &&
           AnniversaryUtils::getProgressStateOfAnniversary() == AnniversaryUtils::running;
}

bool isSummaryDue()
{
    return isFarEnough() && !AnniversaryUtils::getHasReceivedAnniversarySummaryRewards() &&
           AnniversaryUtils::getProgressStateOfAnniversary() == AnniversaryUtils::over &&
           AnniversaryDataManager::getInstance().getFinishedCountOfAnniversaryTasks() > 0;
}

void show(engine::Node* screen, int above)
{
    engine::Director::get().getRunningScene()->addChild(screen, above);
}

bool isChristmas()
{
    return Lottery::In().isActivityOn();
}

// Who wants to see the shop has heard enough.
bool greetWithDoubleDiamonds(const Closed& closed)
{
    constexpr const char* shownKey = "CheckPopUpItem_Christmas2019";
    if (engine::preferences().getBool(shownKey))
        return false;
    engine::preferences().setBool(shownKey, true);
    show(
        SpecialActivity_Christmas2019DoubleGems::create([closed](bool toShop) { closed(!toShop); }),
        noticeAbove);
    return true;
}

bool isWheelOn()
{
    return isChristmas() && ADSdk::getInstance().isLotteryEnalbe();
}

void showWheel(const Closed& closed)
{
    show(LotteryLayer::create([closed] { closed(true); }), 0);
}

bool greetWithWheel(const Closed& closed)
{
    static bool greeted = false;
    if (!isWheelOn() || std::exchange(greeted, true))
        return false;
    showWheel(closed);
    return true;
}

constexpr DatedEvent events[] = {
    {"Anniversary2019", "ANM_Button_Anniversary.csb", "signInButton", isSignInOn,
     [] { show(AnniversaryLayer::create(), popUpAbove); },
     [](const Closed& closed) {
         if (engine::preferences().getBool("Anniversary2019PopUped"))
             return false;
         show(AnniversaryLayer::create([closed] { closed(true); }), popUpAbove);
         return true;
     },
     [] { return int(!AnniversaryActivity::isSigned(AnniversaryActivity::getToday())); }},
    {"AnniversaryIconNode", "AnniversaryIcon.csb", "AnniversaryButton", areTasksOn,
     [] { show(AnniversaryMainLayer::create(), popUpAbove); },
     [](const Closed& closed) {
         if (AnniversaryUtils::getTodayHasForcedPopedAnniversaryMainLayer())
             return false;
         AnniversaryUtils::setTodayHasForcedPopedAnniversaryMainLayer(true);
         show(AnniversaryMainLayer::create([closed] { closed(true); }), popUpAbove);
         return true;
     },
     [] {
         return AnniversaryDataManager::getInstance()
             .getCountOfNormalTask_FullProgressYetNotGetRewards();
     }},
    {"AnniversarySummary", nullptr, nullptr, isSummaryDue, nullptr,
     [](const Closed& closed) {
         show(AnniversarySummaryLayer::create([closed] { closed(true); }), popUpAbove);
         return true;
     },
     nullptr},
    {"NationalDay2019", "ANM_Button_NationalDay.csb", "NationalDayButton",
     [] { return NationalDay2019::In().isActivityOn(); },
     [] { show(NationalDayLayer::create(), popUpAbove); },
     [](const Closed& closed) {
         if (engine::preferences().getBool("national2019PopUped"))
             return false;
         show(NationalDayLayer::create([closed] { closed(true); }), popUpAbove);
         return true;
     },
     [] { return int(NationalDay2019::In().hasNotGetPointOrChest()); }},

    // The season's summary
    {"LevelActivitySummary", nullptr, nullptr, LevelActivitySummary::isCanPopOut, nullptr,
     [](const std::function<void(bool)>& closed) {
         if (!LevelActivityDataManager::isReachedUserLevel())
             return false;
         LevelActivitySummary::createAndAddToScene([closed] { closed(true); });
         return true;
     },
     nullptr},

    // A season's letter greets once an account. Its package shows where its file says.
    {"SpecialActivityMail", nullptr, nullptr, SpecialActivityManager_abstract::shouldPopOutMail,
     nullptr,
     [](const Closed& closed) {
         SpecialActivityManager_abstract::openSpecialActiviyMail([closed] { closed(true); });
         return true;
     },
     nullptr},
    {"SpecialActivityPackage", "ANM_Chest_Package.csb", "BottomButton",
     [] {
         return SpecialActivityManager_abstract::shouldShowSpecialActivityPackage_localLogic(
             NameSpace_SpecialActivity::SpecialActiviyChest::mainMenu);
     },
     [] { SpecialActivityManager_abstract::showSpecialActivityPackage(nullptr, {}); }, nullptr,
     nullptr},

    // Christmas: its double diamonds greet once a day, its wheel once a run.
    {"Christmas2019DoubleGems", nullptr, nullptr, isChristmas, nullptr, greetWithDoubleDiamonds,
     nullptr},
    {"Christmas2019Node", "ANM_Button_Wheel.csb", "wheelBtn", isWheelOn,
     [] { showWheel([](bool) {}); }, greetWithWheel, [] { return int(Lottery::In().isFree()); }},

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
