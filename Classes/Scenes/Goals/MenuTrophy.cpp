#include "Classes/Scenes/Goals/MenuTrophy.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundUtils.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Scenes/Goals/TrophyCellNode.h"
#include "Classes/Scenes/Goals/TrophyChestItemNode.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

#include <algorithm>

using namespace engine;

namespace {

const char* const scorePicture = "achivement/Achievement-points-icon.png";
constexpr int aboveAll = 998;

struct Tab {
    const char* node;
    EN_TROPHY_GROUP group;
    int text;
    const char* icon;
};
constexpr Tab tabs[] = {
    {"ButtonTrophyDaily", EN_TROPHY_GROUP::daily, 810, "achivement/TrophyDaily_white.png"},
    {"ButtonTrophyGames", EN_TROPHY_GROUP::games, 811, "achivement/TrophyGames_white.png"},
    {"ButtonTrophySocial", EN_TROPHY_GROUP::social, 812, "achivement/TrophySocial_white.png"},
    {"ButtonTrophyGrowth", EN_TROPHY_GROUP::growth, 813, "achivement/TrophyGrowth_white.png"},
};

int countToCollect(EN_TROPHY_GROUP group)
{
    return TrophyDataManager::getInstance().getCountOfPermittedYetNotCollectedRewardInGroup(group);
}

} // namespace

bool MenuTrophy::init()
{
    if (!Layer::init())
        return false;
    initRootNode("achivement/TrophyLayerV2.csb", true);
    chests = TrophyChestItemNode::create();
    chests->setChestClosedCallback([this] { refresh(); });
    nodeNamed(getRootNode(), "chestPlace")->addChild(chests);
    bindTabs();

    Node* place = nodeNamed(getRootNode(), "TableViewPanel");
    table = TableView::create(this, place->getContentSize());
    table->setDelegate(this);
    place->addChild(table);
    showGroup();
    return true;
}

// It opens where there is something to collect.
void MenuTrophy::bindTabs()
{
    for (const Tab& tab : tabs) {
        Node* node = nodeNamed(getRootNode(), tab.node);
        setTextWithLanguage(nodeNamed<Text>(node, "Text"), tab.text);
        nodeNamed<Sprite>(node, "IconSprite")->setPicture(tab.icon);
        nodeNamed<Button>(node, "ButtonContainer")
            ->addClickListener([this, clicked = tab.group](Ref*) { groupButtonClicked(clicked); });
        if (countToCollect(group) == 0 && countToCollect(tab.group) > 0)
            group = tab.group;
    }
}

void MenuTrophy::groupButtonClicked(EN_TROPHY_GROUP clicked)
{
    SoundUtils::playSfx_commonButtonClicked();
    group = clicked;
    showGroup();
    table->jumpToTop();
}

void MenuTrophy::refreshTabs()
{
    for (const Tab& tab : tabs) {
        Node* node = nodeNamed(getRootNode(), tab.node);
        const int count = countToCollect(tab.group);
        nodeNamed(node, "RedDotSprite")->setVisible(count > 0);
        nodeNamed<Text>(node, "RedDotText")->setString(std::to_string(count));
        nodeNamed<Button>(node, "ButtonContainer")->setEnabled(tab.group != group);
    }
}

// What can be collected stands first, and nothing moves afterwards.
void MenuTrophy::showGroup()
{
    rows = TrophyDataManager::getInstance().getUserTrophiesInGroup(group);
    std::ranges::stable_partition(rows, &UserTrophy::isReadyToCollect);
    refresh();
}

void MenuTrophy::refresh()
{
    refreshTabs();
    table->reloadData();
}

Size MenuTrophy::tableCellSizeForIndex(TableView*, int index)
{
    return TrophyCellNode::sizeFor(*rows.at(std::size_t(index)));
}

TableCell* MenuTrophy::tableCellAtIndex(TableView*, int index)
{
    auto* row = static_cast<TrophyCellNode*>(table->dequeueCell());
    if (!row) {
        row = TrophyCellNode::create();
        row->setCollectCallback([this](TrophyCellNode& tapped) { collect(tapped); });
    }
    row->updateData(*rows.at(std::size_t(index)));
    return row;
}

int MenuTrophy::numberOfCellsInTableView(TableView*)
{
    return int(rows.size());
}

void MenuTrophy::tableCellTouched(TableView*, TableCell* cell)
{
    SoundUtils::playSfx_Selected();
    const int index = cell->index;
    UserTrophy& trophy = *rows.at(std::size_t(index));
    trophy.isExpanded = !trophy.isExpanded;
    table->reloadData();
    // What unfolds below the edge comes into sight.
    const TableCell* unfolded = trophy.isExpanded ? table->cellAtIndex(index) : nullptr;
    if (unfolded && table->getContentOffset().y + unfolded->getPositionY() < 0)
        table->scrollTo({0, -unfolded->getPositionY()}, 0.2f);
}

void MenuTrophy::collect(TrophyCellNode& row)
{
    if (table->isTouchMoved() || row.index < 0)
        return;
    SoundUtils::playSfx_levelUp();
    const UserTrophy& trophy = *rows.at(std::size_t(row.index));
    TrophyFacadeTools::deltaAddStage_network(
        trophy.ID, whileAlive(this, [score = trophy.getCurrentStage().rewardScore,
                                     from = row.getScorePlace()](MenuTrophy& menu, bool success) {
            if (!success)
                return;
            menu.refresh();
            menu.flyScore(score, from);
        }));
}

void MenuTrophy::flyScore(int score, Vec2 from)
{
    Scene* scene = Director::get().getRunningScene();
    if (!scene)
        return;
    Sprite* flying = Sprite::create(scorePicture);
    Text* number = Text::create();
    localizeText(number, std::to_string(score), 30);
    number->setPosition(flying->getContentSize().width / 2, flying->getContentSize().height / 2);
    flying->addChild(number);
    flying->setPosition(from);
    scene->addChild(flying, aboveAll);
    flying->runAction(sequence(
        {scaleTo(0.12f, 1.18f),
         together({moveTo(0.35f, chests->getScoreSprite_worldPos()), scaleTo(0.35f, 0.15f)}),
         call(whileAlive(this, [](MenuTrophy& menu) { menu.chests->refreshUI(); })),
         removeSelf()}));
}
