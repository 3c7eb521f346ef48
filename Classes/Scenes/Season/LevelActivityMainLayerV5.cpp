#include "Classes/Scenes/Season/LevelActivityMainLayerV5.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityReward.h"
#include "Classes/Events/LevelPhysicalPowerByQv.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/Events/SpecialActivityCommonUtils.h"
#include "Classes/Scenes/Events/SpecialActivityManager_abstract.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/Season/LevelActivityBoughtViewQv.h"
#include "Classes/Scenes/Season/LevelActivityLevelDetails.h"
#include "Classes/Scenes/Season/LevelActivityLevelPanel.h"
#include "Classes/Scenes/Season/LevelActivityTreaureProgress.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "Classes/Scenes/Season/LevelPhysicalPowerNodeByQv.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using Config = LevelActivityConfigDataMgr;

namespace {

constexpr int timeLeftText = 627, pageTag = 56789, tourTag = 56790, tipsZ = 999, staminaZ = 99;
constexpr float turnSeconds = 0.8f, restSeconds = 0.25f;

const NameSpace_LevelActivity::LevelActivityBasicInfo& getPages()
{
    return Config::getLevelActiviyModel().levelActivityBasicInfo;
}

} // namespace

bool LevelActivityMainLayerV5::init()
{
    if (!Layer::init())
        return false;
    initRootNode(getPages().csbFile.c_str(), true);
    backKey.push(Global::In().m_keyBackControl.get(), "LevelActivityMainLayerAbs_close", [this] {
        if (!busy)
            leave();
    });
    onTap("BackBtn", [this] { leave(); });
    land = nodeNamed(getRootNode(), "BgSprite");
    ground = nodeNamed(getRootNode(), "Ground");
    playTimeline(ground, "Season/Land.csb", "Loop", true);
    const auto& looks = Config::getLevelActiviyModel().levelActiviyUI;
    nodeNamed<Sprite>(getRootNode(), "BgSprite")->setPicture(looks.bgSpriteFilePath);
    if (!looks.bgEffectNode.empty())
        if (LoadEffect* effect = LoadEffect::create(looks.bgEffectNode)) {
            nodeNamed(getRootNode(), "EffectNode")->addChild(effect);
            effect->playLoop("Loop");
        }
    auto* title = nodeNamed<Text>(getRootNode(), "TitleText");
    setTextWithLanguage(title, Config::getLevelActiviyModel().multiLanguageTextId.mainTitle);
    title->setTextColor(looks.mainTitleFontColor.toColor());
    nodeNamed(getRootNode(), "MainContainerPanel")->setVisible(false);
    setBusy(true);
    LevelActivityDataManager::getInstance().checkAndLoadCoreData_network(
        whileAlive(this, [](LevelActivityMainLayerV5& map, bool) {
            if (!LevelActivityDataManager::getInstance().getLevels().empty())
                map.initUI();
            else
                map.runAction(call([&map] { map.leave(); }));
        }));
    return true;
}

void LevelActivityMainLayerV5::onEnter()
{
    BaseLayer::onEnter();
    addKeyboardEventListener();
    Config::playBgMusic();
}

void LevelActivityMainLayerV5::keyBackCallBack()
{
    backKeyPressed();
}

void LevelActivityMainLayerV5::onExit()
{
    SoundControl::sharedCenter().myStopBackMusic();
    BaseLayer::onExit();
}

void LevelActivityMainLayerV5::initUI()
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    toAnimate = LevelActivityDataManager::getInstance().takeLevelToAnimate();
    nodeNamed(getRootNode(), "MainContainerPanel")->setVisible(true);
    playTimeline(getRootNode(), getPages().csbFile, "startAnim");
    onTap("preStepBtn", [this] { turnBy(-1); });
    onTap("nextStepBtn", [this] { turnBy(1); });

    Node* place = nodeNamed(getRootNode(), "PhysicalPowerNode");
    place->addChild(LevelPhysicalPowerNodeByQv::create(), staminaZ);
    treasures =
        nodeNamed<LevelActivityTreaureProgress>(getRootNode(), "LevelActivityTreaureProgress");
    treasures->initAfterLoadFromCsb();
    showTimeLeft();
    schedule("time", 1, [this](float) { showTimeLeft(); });

    Node* view = nodeNamed(getRootNode(), "PageView");
    pages = TableView::create(this, view->getContentSize());
    pages->setDirection(Direction::horizontal);
    pages->setBounce(true);
    pages->setScrollBar(false);
    pages->setClipping(false);
    pages->addScrollListener([this](Ref*, int event) {
        if (event == ScrollView::autoscrollEnded &&
            pages->getInnerContainerPosition() != getPlaceOf(getShownPage()))
            turnTo(getShownPage(), restSeconds);
    });
    pages->reloadData();
    view->addChild(pages);
    turnTo(getPageOf(toAnimate ? toAnimate : season.getCurrentLevelIndex()), 0);
    scheduleUpdate();
    constexpr float untilChest = 1;
    if (SpecialActivityManager_abstract::shouldShowSpecialActivityPackage_localLogic(
            NameSpace_SpecialActivity::SpecialActiviyChest::seasonMap))
        schedule("chest", untilChest, [this](float) {
            if (!busy && !isLeaving)
                checkAndShowChest();
        });

    constexpr float untilItIsSeen = 0.8f;
    if (toAnimate)
        runAction(sequence({delay(untilItIsSeen), call([this] { finishLevel(toAnimate); })}));
    else if (!LevelActivityUtils::isCompletedLevelActivityTutorial())
        showTutorialAnim();
    else
        setBusy(false);
}

void LevelActivityMainLayerV5::showTimeLeft()
{
    const std::string left = LevelActivityUtils::getTimeLeft();
    nodeNamed(getRootNode(), "timePanel")->setVisible(!left.empty());
    localizeText(nodeNamed<Text>(getRootNode(), "WholeTimerText"),
                 getStringWithId(timeLeftText) + left);
}

void LevelActivityMainLayerV5::leave()
{
    if (std::exchange(isLeaving, true))
        return;
    Loading::fadeTo(Layers::mainMenu);
}

// The ground moves with the pages, the mountains behind it less. A page that goes fades.
void LevelActivityMainLayerV5::update(float)
{
    constexpr float way = 110;
    const float place = pages->getInnerContainerPosition().x,
                width = LevelActivityLevelPanel::size.width;
    ground->setPositionX(pages->getParent()->getPosition().x + place);
    for (int i = 0; i < numberOfCellsInTableView(pages); ++i)
        if (TableCell* cell = pages->cellAtIndex(i))
            cell->setOpacity(int(
                255 * std::clamp(1.4f - 1.4f * std::abs(float(i) + place / width), 0.0f, 1.0f)));
    const float range = pages->getInnerContainerSize().width - pages->getContentSize().width;
    const float share =
        range <= 0 ? 0.5f : std::clamp(-pages->getInnerContainerPosition().x / range, 0.0f, 1.0f);
    land->setPositionX(land->getParent()->getContentSize().width / 2 + way * (0.5f - share) * 2);
    // The arrows stand where the way comes from and leads to: there the layouts take turns.
    const float turned = std::max(0.0f, -place / width);
    const int before = int(turned), page = getShownPage();
    const auto stand = [&](const char* name, int by, int level, bool isOpen) {
        const float from = Config::getLevelActivityPosition(before + by, level).y;
        const float to = Config::getLevelActivityPosition(before + 1 + by, level).y;
        auto* arrow = nodeNamed<Button>(getRootNode(), name);
        arrow->setPositionY(pages->getParent()->getPosition().y + from +
                            (to - from) * (turned - float(before)));
        arrow->setEnabled(isOpen);
    };
    stand("preStepBtn", 1, getPages().countOfLevelsInSection - 1, page > 0);
    stand("nextStepBtn", 1, 0, page + 1 < numberOfCellsInTableView(pages));
}

// Pages

Size LevelActivityMainLayerV5::tableCellSizeForIndex(TableView*, int)
{
    return LevelActivityLevelPanel::size;
}

int LevelActivityMainLayerV5::numberOfCellsInTableView(TableView*)
{
    const int levels = int(LevelActivityDataManager::getInstance().getLevels().size());
    const int onAPage = getPages().countOfLevelsInSection;
    return (levels + onAPage - 1) / onAPage;
}

TableCell* LevelActivityMainLayerV5::tableCellAtIndex(TableView* table, int index)
{
    TableCell* cell = table->dequeueCell();
    if (!cell) {
        cell = TableCell::create();
        cell->setCascadeOpacity(true);
        auto* panel = LevelActivityLevelPanel::create([this](int level) { levelTapped(level); });
        panel->setPosition(LevelActivityLevelPanel::size.width / 2,
                           LevelActivityLevelPanel::size.height / 2);
        cell->addChild(panel, 0, pageTag);
    }
    static_cast<LevelActivityLevelPanel*>(cell->getChildByTag(pageTag))
        ->refreshUI(index, toAnimate);
    return cell;
}

int LevelActivityMainLayerV5::getPageOf(int level) const
{
    return (level - getPages().firstLevelIndex) / getPages().countOfLevelsInSection;
}

LevelActivityLevelPanel* LevelActivityMainLayerV5::getPanelOf(int level) const
{
    TableCell* cell = pages->cellAtIndex(getPageOf(level));
    return cell ? static_cast<LevelActivityLevelPanel*>(cell->getChildByTag(pageTag)) : nullptr;
}

Vec2 LevelActivityMainLayerV5::getPlaceOf(int page) const
{
    return {-float(page) * LevelActivityLevelPanel::size.width, 0};
}

int LevelActivityMainLayerV5::getShownPage() const
{
    return int(
        std::lround(-pages->getInnerContainerPosition().x / LevelActivityLevelPanel::size.width));
}

void LevelActivityMainLayerV5::turnBy(int by)
{
    turnTo(std::clamp(getShownPage() + by, 0, numberOfCellsInTableView(pages) - 1), turnSeconds);
}

void LevelActivityMainLayerV5::turnTo(int page, float seconds)
{
    if (seconds > 0)
        pages->scrollTo(getPlaceOf(page), seconds);
    else
        pages->setContentOffset(getPlaceOf(page));
}

// Levels

void LevelActivityMainLayerV5::setBusy(bool isBusy)
{
    busy = isBusy;
    nodeNamed(getRootNode(), "TouchPanel")->setVisible(busy);
}

void LevelActivityMainLayerV5::levelTapped(int number)
{
    const LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    const SeasonLevel* level = season.getLevel(number);
    if (busy || !level)
        return;
    const bool isOpen = level->FinishState == SeasonLevel::open;
    const bool isNext = isOpen && number == season.getCurrentLevelIndex();
    if (level->isPrizeReady() || (isNext && level->LevelType == SeasonLevel::gift))
        collect(*level);
    else if (isNext)
        startMatch(*level);
    else
        SoundControl::sharedCenter().myPlayEffect("Inject");
}

void LevelActivityMainLayerV5::startMatch(const SeasonLevel& level)
{
    constexpr float untilItHasFlown = 0.55f;
    setBusy(true);
    isLeaving = true;
    LevelPhysicalPowerByQv::addPhysicalPower(
        -level.APCost,
        whileAlive(this, [level](LevelActivityMainLayerV5& map, bool success, bool enough) {
            if (!success) {
                map.setBusy(false);
                map.isLeaving = false;
                if (!enough)
                    LevelActivityBoughtViewQv::popUpBoughtView();
                return;
            }
            SoundControl::sharedCenter().myPlayEffect("coin");
            if (LevelActivityLevelPanel* panel = map.getPanelOf(level.Level))
                panel->getLevel(level.Level)->playPaid();
            map.runAction(sequence({delay(untilItHasFlown), call([level] {
                                        PreLoadAIWithPhysicalEnergy::startLevelActivityGame(
                                            level.AIID, level.AIDressID);
                                    })}));
        }));
}

void LevelActivityMainLayerV5::collect(const SeasonLevel& level)
{
    setBusy(true);
    LevelActivityReward::collect(
        level, whileAlive(this, [number = level.Level](LevelActivityMainLayerV5& map, bool) {
            map.toAnimate = LevelActivityDataManager::getInstance().takeLevelToAnimate();
            if (map.toAnimate) {
                map.finishLevel(map.toAnimate);
                return;
            }
            if (LevelActivityLevelPanel* panel = map.getPanelOf(number)) {
                panel->refreshLevel(number, 0);
                panel->getLevel(number)->playChangeStateAnim();
            }
            map.setBusy(false);
        }));
}

// The link to the next level fills, and that one becomes the current level.
void LevelActivityMainLayerV5::finishLevel(int number)
{
    constexpr float untilFilled = 0.4f;
    const bool isLast = !LevelActivityDataManager::getInstance().getLevel(number + 1);
    toAnimate = LevelActivityLevelPanel::noneIsNext;
    if (LevelActivityLevelPanel* panel = getPanelOf(number)) {
        panel->refreshLevel(number, toAnimate);
        panel->getLevel(number)->playChangeStateAnim();
        panel->playAnimProgressFromLevelToNext(number);
    }
    treasures->refreshUI();
    const bool turns = !isLast && getPageOf(number + 1) != getPageOf(number);
    runAction(sequence({delay(untilFilled), call([this, number, turns] {
                            if (turns)
                                turnTo(getPageOf(number + 1), turnSeconds);
                        }),
                        delay(turns ? turnSeconds : 0), call([this, number, isLast] {
                            toAnimate = 0;
                            if (!isLast)
                                goOnTo(number + 1);
                            setBusy(false);
                        })}));
}

void LevelActivityMainLayerV5::goOnTo(int number)
{
    SoundControl::sharedCenter().myPlayEffect("popUp");
    if (LevelActivityLevelPanel* panel = getPanelOf(number)) {
        panel->refreshLevel(number, 0);
        panel->getLevel(number)->playChangeStateAnim();
    }
}

// The package

void LevelActivityMainLayerV5::checkAndShowChest()
{
    unschedule("chest");
    const auto& looks = SpecialActivityCommonUtils::getSpecialActiviyModel().specialActiviyChest;
    chest = LoadEffect::create(looks.csbFile);
    if (!chest)
        return;
    nodeNamed(getRootNode(), "ChestNode")->addChild(chest);
    nodeNamed<Button>(chest, "chestButton")->addClickListener([this](Ref*) {
        if (!busy)
            openChest();
    });
    chest->playThenLoop(looks.chestWinAnim, looks.readyLoopAnim);

    const std::vector<int>& levels = getPages().levelIndexesForPopOutPkg;
    const auto opened =
        std::size_t(LevelActivityDataManager::getPopOutPkgTimesOfLevelActivityToday());
    if (opened < levels.size() &&
        LevelActivityDataManager::getCountOfLevelsCompletedToday() >= levels[opened]) {
        LevelActivityDataManager::addOnePopOutPkgTimesOfLevelActivityToday();
        openChest();
    }
}

void LevelActivityMainLayerV5::openChest()
{
    const auto& looks = SpecialActivityCommonUtils::getSpecialActiviyModel().specialActiviyChest;
    SoundControl::sharedCenter().myPlayEffect("Inject");
    chest->playThenLoop(looks.openAnim, looks.readyLoopAnim);
    SpecialActivityManager_abstract::showSpecialActivityPackage(
        nullptr,
        whileAlive(this,
                   [](LevelActivityMainLayerV5& map, bool bought) {
                       if (bought)
                           nodeNamed(map.getRootNode(), "ChestNode")->setVisible(false);
                   }),
        nodeNamed(getRootNode(), "ChestOpenPos")->convertToWorldSpace({0, 0}));
}

// The first visit

void LevelActivityMainLayerV5::showTutorialAnim()
{
    constexpr float untilImpatient = 2 - 2 * turnSeconds, readingSeconds = 2.4f;
    const int last = numberOfCellsInTableView(pages) - 1;
    setBusy(true);
    turnTo(std::max(0, last - 1), 0);
    turnTo(last, turnSeconds);
    auto* curtain = nodeNamed<Widget>(getRootNode(), "TouchPanel");
    runAction(sequence({delay(2 * turnSeconds), call([this] { showLastPrize(); }),
                        delay(untilImpatient), call([this, curtain] {
                            curtain->addClickListener([this](Ref*) { endTutorialAnim(); });
                        }),
                        delay(readingSeconds), call([this] { endTutorialAnim(); })}),
              tourTag);
}

void LevelActivityMainLayerV5::endTutorialAnim()
{
    stopActionByTag(tourTag);
    if (const Ptr<Tips> tips = lastPrize.get())
        tips->closeAndDelete();
    nodeNamed<Widget>(getRootNode(), "TouchPanel")->addClickListener({});
    turnTo(getPageOf(LevelActivityDataManager::getInstance().getCurrentLevelIndex()), turnSeconds);
    LevelActivityUtils::setHasCompletedLevelActivityTutorial();
    setBusy(false);
}

void LevelActivityMainLayerV5::showLastPrize()
{
    constexpr int bubble = 0;
    constexpr float seconds = 2.5f, ring = 46;
    const SeasonLevel& last = LevelActivityDataManager::getInstance().getLevels().back();
    LevelActivityLevelPanel* panel = getPanelOf(last.Level);
    if (!panel)
        return;
    Tips* tips = LevelActivityUtils::createTips(bubble, seconds, last.Level,
                                                LevelActivityUtils::getPrizes(last));
    tips->setPosition(pages->getParent()->convertToNodeSpace(
        panel->getLevel(last.Level)->convertToWorldSpace({0, ring})));
    pages->getParent()->addChild(tips, tipsZ);
    lastPrize = Weak<Tips>(tips);
}
