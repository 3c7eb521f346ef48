#include "Classes/Scenes/DressingRoom/MenuTalent.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/DispatchMessageManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/TallScreen.h"
#include "Classes/Scenes/DressingRoom/GearCell.h"
#include "Classes/Scenes/Shop/IapNewSystemUtil.h"
#include "engine/base/Events.h"
#include "engine/base/TextPattern.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"

using namespace engine;

namespace {

constexpr Size columnSize{150, 326};
constexpr int toLearnText = 375, learntText = 376, emptyText = 396, thenText = 2413,
              opensText = 2406, noneLearntText = 2416;
constexpr int paidInDiamonds = 1;
const char* const reason = "talents";

TalentDataManager& manager()
{
    return TalentDataManager::getInstance();
}

// Skill energy comes in points.
std::string gain(int type, float value)
{
    return gainText(value) + (type == static_cast<int>(TalentType::energyPerSecond) ? "" : "%");
}

// What it adds, and to how much, where there is some already.
std::string describe(const TalentModel& talent)
{
    const int type = talent.getTalentType();
    std::string words =
        getStringWithId(CommonUtils::getLocalizedTalentTypeStringId(type)) + ": " +
        fillText(getStringWithId(CommonUtils::getLocalizedTalentTypeDescriptionStringId(type)),
                 gain(type, talent.getTalentVaule()));
    if (talent.ownState)
        return words;
    if (!isUnlockedByLevel(talent.base))
        return words + "\n" + fillText(getStringWithId(opensText), talent.base.UnlockValue);
    const TalentModel* known = manager().getLearnedTalentModelWithType(type);
    const float before = known ? known->getTalentVaule() : 0;
    return words + "\n" +
           fillText(getStringWithId(thenText), gain(type, before),
                    gain(type, before + talent.getTalentVaule()));
}

void payLocally(const NetModelSpace::Cost& cost)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (cost.ticketsNum)
        data.addTicket(-cost.ticketsNum, reason);
    else if (cost.diamondsNum)
        data.addDaimond(-cost.diamondsNum, reason);
    else if (cost.coinsNum)
        data.addCoin(-cost.coinsNum, reason);
}

} // namespace

bool MenuTalent::init()
{
    if (!Layer::init())
        return false;
    initRootNode("MenuTalent5.csb", true);
    for (const char* button : {"ExchangeSceneButton", "firstTalentButton"})
        onTap(button, [] {
            SoundUtils::playSfx_whoosh();
            manager().switchTalentType();
        });
    // The cells have nodes of the same name.
    news = nodeNamed(nodeNamed(getRootNode(), "ExchangeSceneButton"), "exclamationNode");
    if (LoadEffect* dot = LoadEffect::createAnimate("ANM_Dot_Info.csb")) {
        news->addChild(dot);
        dot->playLoop("Ready_Loop");
    }

    manager().setDelegate(this);
    if (manager().getCountOfUnLearnedTalents() == 0)
        manager().switchToLearnedTalentType();
    Node* place = nodeNamed(getRootNode(), "TableViewPanel");
    growCards(*place, columnSize.height);
    table = TableView::create(this, place->getContentSize());
    table->setDirection(Direction::horizontal);
    table->setBounce(true);
    place->addChild(table);
    showTalents();
    return true;
}

void MenuTalent::onEnter()
{
    BaseLayer::onEnter();
    preferences().setBool("UserDefault_hasNewUnlockedTalents", false);
    preferences().flush();
    bool hasNew = false;
    CustomEvents::get().dispatch("EVENT_checkExclamtionOnTalentButton", &hasNew);
}

void MenuTalent::onExit()
{
    BaseLayer::onExit();
    manager().uploadTalentsActiveStateToServer_network();
}

void MenuTalent::cleanup()
{
    manager().setDelegate(nullptr);
    manager().switchToUnlearnedTalentType();
    BaseLayer::cleanup();
}

const std::vector<TalentModel>& MenuTalent::talents()
{
    static const std::vector<TalentModel> nothing;
    const auto* current = manager().getCurrentTalentData();
    return current ? *current : nothing;
}

Size MenuTalent::tableCellSizeForIndex(TableView*, int)
{
    return columnSize;
}

int MenuTalent::numberOfCellsInTableView(TableView*)
{
    return (static_cast<int>(talents().size()) + 1) / 2;
}

TableCell* MenuTalent::tableCellAtIndex(TableView* shown, int index)
{
    auto* column = static_cast<TalentDoubleCell*>(shown->dequeueCell());
    if (!column)
        column = TalentDoubleCell::load(
            [this](TalentCell& cell) {
                SoundUtils::playSfx_talentCellSelected();
                select(cell.getIndex());
            },
            [this](TalentCell& cell) { buyTalentButtonClicked(cell); });
    if (!column)
        return nullptr;
    fillColumn(*column, index);
    if (starting) {
        column->getTopCell()->playAnimation_start();
        column->getBottomCell()->playAnimation_start();
    }
    return column;
}

void MenuTalent::fillColumn(TalentDoubleCell& column, int index)
{
    const std::vector<TalentModel>& all = talents();
    const int top = 2 * index, bottom = top + 1;
    if (top >= static_cast<int>(all.size()))
        return;
    column.getTopCell()->updateData(all[top], top, selected == top);
    const bool full = bottom < static_cast<int>(all.size());
    column.getBottomCell()->setVisible(full);
    if (full)
        column.getBottomCell()->updateData(all[bottom], bottom, selected == bottom);
}

void MenuTalent::refreshColumns()
{
    for (int i = 0; i < numberOfCellsInTableView(table); ++i)
        if (auto* column = static_cast<TalentDoubleCell*>(table->cellAtIndex(i)))
            fillColumn(*column, i);
}

// The list from its beginning, the first talent chosen where the player can do something with it.
void MenuTalent::showTalents()
{
    const bool learnt = manager().getTalentDataType() == TalentDataManager::learned;
    localizeText(nodeNamed<Text>(getRootNode(), "Text_118"),
                 getStringWithId(learnt ? learntText : toLearnText));
    localizeText(nodeNamed<Text>(getRootNode(), "exchangeText"),
                 getStringWithId(learnt ? toLearnText : learntText));
    const std::vector<TalentModel>& all = talents();
    auto* empty = nodeNamed<Text>(getRootNode(), "EmptyDescriptionText");
    empty->setVisible(all.empty());
    localizeText(empty, getStringWithId(learnt ? noneLearntText : emptyText));
    nodeNamed(getRootNode(), "firstTalentButton")->setVisible(learnt && all.empty());
    selected = none;
    starting = true;
    table->reloadData();
    table->jumpToLeft();
    starting = false;
    select(!all.empty() && (learnt || isUnlockedByLevel(all.front().base)) ? 0 : none);
    refreshExclamation();
}

void MenuTalent::select(int index)
{
    std::vector<TalentModel>* all = manager().getCurrentTalentData();
    selected = all && index >= 0 && index < static_cast<int>(all->size()) ? index : none;
    if (selected != none) {
        TalentModel& talent = (*all)[selected];
        if (talent.ownState || isUnlockedByLevel(talent.base))
            manager().activateTalent(talent);
    }
    refreshColumns();
    refreshDescUI();
    refreshExclamation();
}

void MenuTalent::refreshDescUI()
{
    const bool learnt = manager().getTalentDataType() == TalentDataManager::learned;
    const std::string words =
        selected == none
            ? fillText("%s: %i/%i", getStringWithId(learnt ? learntText : toLearnText),
                       manager().getCountOfLearnedTalents(), manager().getCountOfUnLearnedTalents())
            : describe(talents()[selected]);
    localizeText(nodeNamed<Text>(getRootNode(), "DescriptionText"), words);
}

void MenuTalent::refreshExclamation()
{
    news->setVisible(manager().getTalentDataType() == TalentDataManager::unlearned &&
                     manager().isAnyLeanedTalentsHasNotBeenClicked());
}

void MenuTalent::buyTalentButtonClicked(TalentCell& cell)
{
    const std::vector<TalentModel>& all = talents();
    if (waiting || cell.getIndex() >= static_cast<int>(all.size()))
        return;
    SoundUtils::playSfx_buyButtonClicked();
    const TalentModel talent = all[cell.getIndex()];
    const int price = talent.base.BuyValue;
    const UserInfo player = GameDataBaseManager::getInstance().getUserInfo();
    if (talent.base.BuyType == paidInDiamonds && player.DiamondsNum < price) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughDiamonds_withCountOfDiamondsToConsume(price,
                                                                                      nullptr);
        return;
    }
    if (talent.base.BuyType != paidInDiamonds && player.TicketsNum < price) {
        IapNewSystemUtil::popUpTipsWhenNotEnoughTickets_withCountOfTicketsToConsume(price, nullptr);
        return;
    }
    waiting = true;
    const Vec2 from = cell.convertToWorldSpace(
        {cell.getContentSize().width / 2, cell.getContentSize().height / 2});
    SocketSendMsgUtils_talentSystem::sendMsg_learnTalent(
        "learn", talent.base.ID,
        keepThenShow(
            this,
            [talent](bool success, const NetModelSpace::LearnTalent& reply) {
                if (!success)
                    return;
                payLocally(reply.cost);
                manager().learnTalent(talent.base.ID);
                Global::In().m_player->refreshTalentEffect();
                DispatchMessageManager::dispatchMessage_UserDataChangedCallback();
            },
            [talent, from](MenuTalent& menu, bool success, const NetModelSpace::LearnTalent&) {
                menu.waiting = false;
                if (success && menu.isRunning())
                    menu.flyToLearnt(talent, from);
            }));
}

// Its picture goes where the learnt ones are.
void MenuTalent::flyToLearnt(const TalentModel& talent, Vec2 from)
{
    SoundUtils::playSfx_levelUp();
    Sprite* icon = Sprite::create("Talent_" + std::to_string(talent.getTalentType()) + ".png");
    const Node* button = nodeNamed(getRootNode(), "ExchangeSceneButton");
    const Size size = button->getContentSize();
    const Vec2 goal =
        convertToNodeSpace(button->convertToWorldSpace({size.width / 2, size.height / 2}));
    icon->setPosition(convertToNodeSpace(from));
    addChild(icon, 999);
    icon->runAction(sequence({scaleTo(0.15f, 1.5f),
                              together({easeSineIn(moveTo(0.35f, goal)), scaleTo(0.35f, 0.4f)}),
                              removeSelf()}));
}

// The table stays where it is.
void MenuTalent::learnTalentDataRefreshedCallback(const TalentModel&)
{
    selected = none;
    table->reloadData();
    select(none);
}

void MenuTalent::switchTalentDataTypeSucceed()
{
    if (table)
        showTalents();
}
