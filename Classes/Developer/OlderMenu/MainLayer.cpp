#include "Classes/Developer/OlderMenu/MainLayer.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Developer/DebugLayer.h"
#include "Classes/Developer/OlderMenu/MenuGameMode.h"
#include "Classes/Developer/OlderMenu/MenuNews.h"
#include "Classes/Developer/OlderMenu/MenuShare.h"
#include "Classes/Developer/OlderMenu/MenuSkill.h"
#include "Classes/Developer/OlderMenu/Notices.h"
#include "Classes/Developer/OlderMenu/TitleTabs.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/Rating.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Chests/ChestHolderSlot5.h"
#include "Classes/Scenes/Chests/MenuChest5.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Common/Tips.h"
#include "Classes/Scenes/DressingRoom/MenuTalent.h"
#include "Classes/Scenes/DressingRoom/MenuTrain5.h"
#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"
#include "Classes/Scenes/Goals/MenuTask.h"
#include "Classes/Scenes/Login/PrivacyCheckLayer.h"
#include "Classes/Scenes/MainMenu/CheckPopUpItemMgr.h"
#include "Classes/Scenes/MainMenu/MenuProfile.h"
#include "Classes/Scenes/MainMenu/PlayGroundNode.h"
#include "Classes/Scenes/MainMenu/PlayerSpineNode.h"
#include "Classes/Scenes/MainMenu/RightItemsContainerNode.h"
#include "Classes/Scenes/Tournament/TournamentLayer.h"
#include "engine/base/Events.h"
#include "engine/files/Preferences.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* shortcuts[] = {"ShortcutBtn1", "ShortcutBtn2", "ShortcutBtn3",
                                     "ShortcutBtn4"};
constexpr int talentLevel = 4, noNewEquip = 8;
constexpr int feedbackPopUp = 24, feedbackCoins = 500;
constexpr int popUpAbove = 99, wordsAbove = 999;

// Texts
constexpr int talentsText = 375, strengthenText = 744, shopText = 16, profileText = 1985,
              longTermText = 2420, chestsText = 19, modesText = 1551, skillsText = 443,
              tasksText = 574, newsText = 1980;
constexpr int skillImprovedText = 433, chooseSkillText = 421, unlockText = 424, continueText = 116;

// Its player hears of a new talent from his own figure.
class OlderTalents : public MenuTalent {
public:
    static OlderTalents* create(MainLayer* menu)
    {
        auto* talents = make<OlderTalents>();
        talents->menu = menu;
        return talents;
    }
    void learnTalentDataRefreshedCallback(const TalentModel& learnt) override
    {
        MenuTalent::learnTalentDataRefreshedCallback(learnt);
        menu->characterPlayCelebrateAnimationWithFloatingUpText(getStringWithId(talentsText));
    }

private:
    MainLayer* menu = nullptr; // an ancestor
};

bool isTournamentRunning()
{
    return Global::In().m_tournamentRound >= 0;
}

bool knowsTalents()
{
    return GameDataBaseManager::getInstance().getUserLevel() >= talentLevel;
}

// The row of the slots, with room for what it tells above it.
Node* createChests()
{
    MenuChest5* row = MenuChest5::create();
    row->setPosition(60, 60);
    row->setMatchClickedCallback([] { PrivacyCheckLayer::withConsent(MenuGameMode::startMatch); });
    return row;
}

// The one that can be opened, or else the one that unlocks, or else the first.
const UserChestInfoModel& getLeadingChest()
{
    const auto& slots = OpenChestDataManager::getInstance().getUserChestInfoModelsVector();
    return *std::ranges::max_element(slots, {}, [](const UserChestInfoModel& slot) {
        return slot.holdsChest() ? 1 + slot.getChestOpenStateWhenHasChest() : 0;
    });
}

// A bubble below a button, for three seconds.
void pointAt(Node* button, const std::string& words)
{
    if (auto* shown = findOfKind<Tips>(button, "tip")) {
        shown->open();
        return;
    }
    Tips* tip = Tips::create();
    tip->setName("tip");
    tip->setTipsWithAutoClose(1, words, 3, false);
    tip->setPosition(button->getContentSize().width / 2, 0);
    button->addChild(tip, 1);
}

} // namespace

void openOlderMenu()
{
    MainLayer::open();
}

void MainLayer::open(MenuLayerType panel)
{
    Pictures::get().addSheet("Menu/Icons.plist");
    Director::get().replaceScene(createScene(create(panel)));
}

bool MainLayer::init(MenuLayerType panel)
{
    if (!PanelMenu::init("Menu.csb"))
        return false;
    first = panel;
    initLayer();
    OpenChestDataManager::getInstance().addTimerDelegate(this);
    return true;
}

MainLayer::~MainLayer()
{
    OpenChestDataManager::removeTimerDelegate(this);
}

void MainLayer::initLayer()
{
    Node* root = getRootNode();
    ground = nodeNamed<PlayGroundNode>(root, "PlayGroundNode");
    bindShortcuts();
    onTap("playBtn", [this] { startGame(); });
    onTap("newsBtn", [this] { showMenu(news); });
    onTap("feedbackBtn", [this] { feedbackCallBack(); });
    onTap("DebugBtn", [this] {
        addChild(
            DebugLayer::create(DispatchMessageManager::dispatchMessage_UserDataChangedCallback),
            popUpAbove);
    });
    onTap("ButtonTest", [] { MainLayer5::open(); });

    chest = nodeNamed<ChestHolderSlot5>(root, "chestHolder");
    chest->setTappedCallback([this] { showMenu(chests); });
    refreshChestUI();

    if (LeftItem* tasks = LeftItem::create("TaskDailyIcon5")) {
        tasks->setClickedCallback([this] { showMenu(dailyTasks); });
        nodeNamed(root, "DailyTaskNode")->addChild(tasks);
    }
    refreshAnniversaryIcon();
    share = MenuShare::create(root);
    addChild(share);
    share->addShareAndWatchVideoBtn();
    share->checkLimitPack();
    nodeNamed(root, "feedBackNode")
        ->setVisible(!Rating::isDone() && ADSdk::getInstance().getSwitchCn("showMarket"));
}

void MainLayer::bindShortcuts()
{
    Node* root = getRootNode();
    for (int i = 0; i < int(std::size(shortcuts)); ++i)
        onTap(shortcuts[i], [this, i] { showMenu(MenuLayerType(i)); });
    const struct {
        const char* name;
        std::function<void()> open;
    } widgets[] = {{"CoinsNode", [this] { showShop(MenuShop::coins); }},
                   {"DiamondsNode", [this] { showShop(MenuShop::diamonds); }},
                   {"TicketsNode", [this] { showShop(MenuShop::tickets); }},
                   {"UserProfileNode", [this] { showMenu(profile); }},
                   {"PlayerSpineNode", [this] { showMenu(equipment); }}};
    for (const auto& [name, open] : widgets)
        findOfKind<MainMenuWidget>(root, name)->setClickedCallback(open);

    const bool playsTournament = isTournamentRunning();
    for (const int i : {talents, equipment})
        nodeNamed<Button>(root, shortcuts[i])->setEnabled(!playsTournament);
    if (playsTournament)
        setTextWithLanguage(nodeNamed<Text>(root, "playtext"), continueText);

    bindNews("EVENT_checkExclamtionOnTalentButton", shortcuts[talents]);
    bindNews("EVENT_checkExclamtionOnShopButton", shortcuts[shop]);
    nodeNamed(nodeNamed(root, shortcuts[equipment]), "ANM_Dot_Info")
        ->setVisible(preferences().getInt("newEquipType", noNewEquip) != noNewEquip);
}

void MainLayer::bindNews(const char* event, const char* button)
{
    Node* dot = nodeNamed(nodeNamed(getRootNode(), button), "ANM_Dot_Info");
    CustomEvents::get().add(
        event,
        [dot](const CustomEvent& told) {
            dot->setVisible(told.data && *static_cast<bool*>(told.data));
        },
        this);
}

void MainLayer::onEnter()
{
    PanelMenu::onEnter();
    if (first != mainView)
        showMenu(first, false);
}

void MainLayer::onEnterTransitionDidFinish()
{
    PanelMenu::onEnterTransitionDidFinish();
    if (current == mainView && !isTournamentRunning() && knowsTalents() && !wasToldOfTalents())
        pointAt(nodeNamed(getRootNode(), shortcuts[talents]), getStringWithId(talentsText));
    checkDisplaySurface();
}

void MainLayer::checkDisplaySurface()
{
    WWebSocketUtils::sendTogether(
        "checkDisplaySurface",
        [this] {
            PhysicalPowerSystemManager::getInstance().resumeTimerAndCalculatePhysicalPowerValue();
            if (!isTournamentRunning())
                CheckPopUpItemMgr::checkPopOrder(ground);
        },
        [](bool success) {
            if (!success)
                return;
            DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
            IAPUtils::getInstance().checkNotFinished_callOnlyOnce();
        },
        {.spinner = false});
}

void MainLayer::customEventOccurred(int message)
{
    switch (message) {
    case DispatchMessageManager::refresh:
        refreshChestUI();
        refreshAnniversaryIcon();
        share->checkLimitPack();
        break;
    case DispatchMessageManager::openDailyTask:
        showMenu(dailyTasks);
        break;
    case DispatchMessageManager::openShop:
        showShop(MenuShop::diamonds);
        break;
    case DispatchMessageManager::openGameLobby:
        startGame();
        break;
    case DispatchMessageManager::openEquip:
        showMenu(equipment);
        break;
    default:
        break; // for the widgets
    }
}

// Panels

std::vector<MainLayer::Tab> MainLayer::getTabs(MenuLayerType type)
{
    const auto makeSkills = [this] {
        showSkillNotice(this);
        return MenuSkill::create([this] {
            characterPlayCelebrateAnimationWithFloatingUpText(getStringWithId(skillImprovedText));
        });
    };
    switch (type) {
    case talents:
        return {{talentsText, [this] { return OlderTalents::create(this); }}};
    case equipment:
        return {{strengthenText, [this] { return MenuTrain5::create(this); }}};
    case shop:
        return {{shopText, [this] { return MenuShop::create(shelf); }}};
    case profile:
        return {{profileText, MenuProfile::create}, {longTermText, MenuTask::create}};
    case chests:
        return {{chestsText, createChests}};
    case gameModes:
        return {{modesText, MenuGameMode::create}, {skillsText, makeSkills}};
    case dailyTasks:
        return {{tasksText, MenuDailyTaskLayer::createAndInitFromCsb}};
    case news:
        return {{newsText, [this] { return MenuNews::create(this, [this] { showNotice(); }); }}};
    default:
        return {};
    }
}

void MainLayer::showShop(MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP position)
{
    shelf = position;
    showMenu(shop);
}

void MainLayer::showMenu(MenuLayerType type, bool animated)
{
    if (isMoving() || type == current)
        return;
    // A tournament is played as the player is.
    if (isTournamentRunning() && (type == talents || type == equipment))
        return;
    if (type == talents && !knowsTalents()) {
        pointAt(nodeNamed(getRootNode(), shortcuts[talents]),
                "LV " + getNumString(talentLevel) + " " + getStringWithId(unlockText));
        return;
    }
    const bool fromMainView = current == mainView;
    current = type;
    if (fromMainView)
        makeRoom(animated, [this] { showCurrent(); });
    else
        showCurrent();
}

void MainLayer::showCurrent()
{
    const auto pages = getTabs(current);
    std::vector<int> names;
    for (const Tab& page : pages)
        names.push_back(page.text);
    Node* place = nodeNamed(getRootNode(), "tabs");
    place->removeAllChildren();
    place->addChild(
        TitleTabs::create(names, [this, pages](std::size_t i) { showPanel(pages[i].make()); }));
    getPlayer()->setVisible(current != shop);
    showPanel(pages.front().make());
    if (current == talents)
        showTalentNotice(this);
    if (current == gameModes && !wasToldOfSkills())
        pointAt(nodeNamed(place, "titleBtn1"), getStringWithId(chooseSkillText));
}

void MainLayer::moveToMainMenu()
{
    if (isMoving() || current == mainView)
        return;
    if (current == profile || current == dailyTasks)
        InterstitialAdsManager::checkAndShowInterstitial_fromCurrentShowingSceneToMainScene(
            current == profile ? InterstitialAdsManager::profile : InterstitialAdsManager::task);
    current = mainView;
    nodeNamed(getRootNode(), "tabs")->removeAllChildren();
    leaveRoom([this] {
        refreshChestUI();
        share->refreshAnniversaryButton();
    });
}

void MainLayer::startGame()
{
    if (!isTournamentRunning()) {
        PrivacyCheckLayer::withConsent(
            whileAlive(this, [](MainLayer& menu) { menu.showMenu(gameModes); }));
        return;
    }
    Global::In().m_gameMode = GameMode::tournament;
    Director::get().getRunningScene()->addChild(TournamentLayer::create(false));
}

// What stands around the player

void MainLayer::characterPlayCelebrateAnimationWithFloatingUpText(const std::string& words)
{
    constexpr Vec2 above{0, 300}, rise{0, 100};
    Node* place = nodeNamed(getPlayer(), "playerNode");
    if (!place->getChildren().empty())
        static_cast<PlayerAnimate*>(place->getChildren().front())
            ->displayAnimation(GameAnimationType::cheer, false);
    Text* text = Text::create(words, getFont(), float(getFontSize(24)));
    text->enableOutline({10, 26, 60}, 2);
    text->setPosition(getPlayer()->getPosition() + above);
    getRootNode()->addChild(text, wordsAbove);
    text->runAction(sequence({moveBy(0.5f, rise), removeSelf()}));
}

void MainLayer::refreshChestUI()
{
    chest->show(getLeadingChest(), false);
}

void MainLayer::refreshWithTimerString(const std::string& timeLeft)
{
    if (getLeadingChest().getChestOpenStateWhenHasChest() == UserChestInfoModel::unlocking)
        chest->showTime(timeLeft);
}

void MainLayer::refreshAnniversaryIcon()
{
    Node* place = nodeNamed(getRootNode(), "AnniversaryIconNode");
    place->removeAllChildren();
    if (RightItem* icon = RightItem::create("AnniversaryIconNode"))
        place->addChild(icon);
}

void MainLayer::showNotice()
{
    if (!preferences().getBool("hasReceivedBetaVersionCompensation"))
        checkDisplaySurface();
}

void MainLayer::feedbackCallBack()
{
    PopUpLayer* question = PopUpLayer::create(feedbackPopUp);
    question->buttonCallBack = whileAlive(this, [](MainLayer& menu, PopUpLayer::Tag answer) {
        if (answer == PopUpLayer::yes)
            Rating::answerWith(true, whileAlive(&menu, [](MainLayer& menu) {
                                   nodeNamed(menu.getRootNode(), "feedBackNode")->setVisible(false);
                                   CommonUtils::playGetGoldCoinsAnim(feedbackCoins, {});
                               }));
    });
    addChild(question, popUpAbove);
}
