#include "../Stage.h"
#include "engine/ui/Scrolling.h"

#include <cmath>

using namespace engine;

namespace {

class WidgetTest : public Stage {
protected:
    Panel* panel(Vec2 place, Size size, std::string name)
    {
        Panel* made = Panel::create();
        made->setContentSize(size);
        made->setPosition(place);
        made->setTouchEnabled(true);
        made->addClickListener([this, name](Ref*) { told += name + " "; });
        return made;
    }
    std::string told;
};

TEST_F(WidgetTest, AClickBeginsAndEndsInsideAnUncoveredEnabledWidget)
{
    Panel* below = panel({0, 0}, {200, 200}, "below");
    Panel* above = panel({0, 0}, {100, 100}, "above");
    scene->addChild(below);
    scene->addChild(above);
    tap({50, 50});
    finger(TouchPhase::began, {50, 50});
    finger(TouchPhase::ended, {150, 150});
    EXPECT_EQ(told, "above ");

    told.clear();
    above->setSwallowTouches(false);
    tap({50, 50});
    EXPECT_EQ(told, "above below ");

    told.clear();
    above->setSwallowTouches(true);
    above->setEnabled(false);
    tap({50, 50});
    below->setVisible(false);
    tap({150, 150});
    EXPECT_EQ(told, "below ");
}

TEST_F(WidgetTest, ABlockerWorksByItsOrderAlone)
{
    Panel* blocker = panel({0, 0}, {100, 100}, "blocker");
    scene->addChild(blocker, 10);
    scene->addChild(panel({0, 0}, {100, 100}, "button"), 5);
    for (const int z : {0, 10, 0}) {
        blocker->setLocalZOrder(z);
        tap({50, 50});
    }
    EXPECT_EQ(told, "button blocker button ");
}

TEST_F(WidgetTest, AHandlerThatDisablesOrRemovesItsWidgetEndsTheTouch)
{
    for (const bool remove : {false, true}) {
        told.clear();
        Panel* button = panel({0, 0}, {100, 100}, "click");
        button->addTouchListener([&, button](Ref*, TouchPhase phase) {
            told += std::to_string(int(phase)) + " ";
            if (phase != TouchPhase::ended)
                return;
            if (remove)
                button->removeFromParent();
            else
                button->setEnabled(false);
        });
        scene->addChild(button);
        tap({50, 50});
        EXPECT_EQ(told, "0 2 ");
        scene->removeAllChildren();
    }
}

TEST_F(WidgetTest, WhoeverTakesAHeldWidgetAwayEndsItsTouch)
{
    for (const bool remove : {false, true}) {
        std::vector<TouchPhase> phases;
        Panel* arrow = panel({0, 0}, {100, 100}, "click");
        arrow->addTouchListener([&](Ref*, TouchPhase phase) { phases.push_back(phase); });
        scene->addChild(arrow);
        finger(TouchPhase::began, {50, 50});
        if (remove)
            arrow->removeFromParent();
        else
            arrow->setEnabled(false);
        EXPECT_EQ(phases, (std::vector{TouchPhase::began, TouchPhase::cancelled}));
        finger(TouchPhase::ended, {50, 50});
        EXPECT_EQ(phases.size(), 2u);
        scene->removeAllChildren();
    }
}

TEST_F(WidgetTest, TheZoomNeverChangesTheButtonsScale)
{
    Button* button = Button::create();
    button->setContentSize({100, 100});
    button->setPosition(50, 50);
    button->setScale(0.5f);
    scene->addChild(button);
    Director::get().pause();
    finger(TouchPhase::began, {50, 50});
    frames(5);
    EXPECT_FLOAT_EQ(button->getScale(), 0.5f);
    Director::get().resume();
}

TEST_F(WidgetTest, ClonesCarryChildrenAndSizesButNoListeners)
{
    ListView* list = ListView::create();
    list->setContentSize({100, 50});
    for (int i = 0; i < 3; ++i)
        list->pushBackCustomItem(panel({}, {100, 40}, "row"));
    list->getItem(1)->setName("second");
    auto* copy = dynamic_cast<ListView*>(list->clone());
    ASSERT_TRUE(copy);
    ASSERT_EQ(copy->getItems().size(), 3u);
    EXPECT_EQ(copy->getItem(1)->getName(), "second");
    EXPECT_EQ(copy->getInnerContainerSize(), list->getInnerContainerSize());
    scene->addChild(copy);
    tap({50, 25});
    EXPECT_EQ(told, "");
}

TEST_F(WidgetTest, ClonesKeepWhatThePlayerSet)
{
    Slider* slider = Slider::create();
    slider->setPercent(30);
    CheckBox* box = CheckBox::create();
    box->setSelected(true);
    TextField* field = TextField::create();
    field->setString("words");
    const auto copyOf = [](auto* widget) {
        return dynamic_cast<decltype(widget)>(widget->clone());
    };
    ASSERT_TRUE(copyOf(slider) && copyOf(box) && copyOf(field));
    EXPECT_EQ(copyOf(slider)->getPercent(), 30);
    EXPECT_TRUE(copyOf(box)->isSelected());
    EXPECT_EQ(copyOf(field)->getString(), "words");
}

TEST_F(WidgetTest, AListIsDraggedFromItsButtonsWhichThenDontClick)
{
    ListView* list = ListView::create();
    list->setContentSize({100, 100});
    for (int i = 0; i < 10; ++i)
        list->pushBackCustomItem(panel({}, {100, 50}, std::to_string(i)));
    scene->addChild(list);
    list->jumpToTop();
    EXPECT_FLOAT_EQ(list->getInnerContainerPosition().y, -400);
    std::string selected, scrolled;
    list->addEventListener([&](Ref*, int event) { selected += std::to_string(event); });
    list->addScrollListener([&](Ref*, int event) { scrolled += std::to_string(event); });
    tap({50, 75});
    EXPECT_EQ(selected + "|" + scrolled, "01|");
    drag({50, 10}, {50, 60});
    EXPECT_TRUE(scrolled.starts_with("94")) << scrolled;
    EXPECT_TRUE(scrolled.ends_with("12")) << scrolled;
    EXPECT_EQ(told, "0 ");
    // The first few units tell a drag from a press.
    const float dragged = list->getInnerContainerPosition().y;
    EXPECT_NEAR(dragged, -350, 8);

    // A row that leaves the finger to others clicks all the same: screens decide what it means.
    told.clear();
    for (Widget* item : list->getItems())
        item->setSwallowTouches(false);
    drag({50, 10}, {50, 40});
    EXPECT_EQ(told.size(), 2u);
    EXPECT_NEAR(list->getInnerContainerPosition().y, dragged + 30, 8);
}

TEST_F(WidgetTest, ARowThatDropsItsFingerLeavesTheListToTheNextOne)
{
    for (const bool remove : {false, true}) {
        ListView* list = ListView::create();
        list->setContentSize({100, 100});
        for (int i = 0; i < 10; ++i)
            list->pushBackCustomItem(panel({}, {100, 50}, ""));
        Widget* row = list->getItem(0);
        row->addTouchListener([row, remove](Ref*, TouchPhase) {
            if (remove)
                row->removeFromParent();
            else
                row->setEnabled(false);
        });
        scene->addChild(list);
        list->jumpToTop();
        tap({50, 75});
        const float before = list->getInnerContainerPosition().y;
        drag({50, 10}, {50, 60});
        EXPECT_NEAR(list->getInnerContainerPosition().y, before + 50, 8);
        scene->removeAllChildren();
    }
}

TEST_F(WidgetTest, AWidgetThatComesBackReacts)
{
    const Ptr<Panel> button = panel({0, 0}, {100, 100}, "click");
    for (int i = 0; i < 2; ++i) {
        scene->addChild(button.get());
        tap({50, 50});
        button->removeFromParent();
    }
    EXPECT_EQ(told, "click click ");
}

TEST_F(WidgetTest, AScrollViewsChildrenAreThoseOfItsContainer)
{
    ScrollView* view = ScrollView::create();
    scene->addChild(view);
    view->addChild(Node::create(), 0, "inside");
    EXPECT_TRUE(view->getChildByName("inside"));
    view->removeAllChildren();
    EXPECT_FALSE(view->getChildByName("inside"));
    view->setInnerContainerSize({500, 500});
    frames(1);
}

TEST_F(WidgetTest, AListIsLaidOutBeforeTheNextFrameAndKeepsHandPlacedRows)
{
    ListView* list = ListView::create();
    list->setContentSize({100, 100});
    for (int i = 0; i < 10; ++i)
        list->pushBackCustomItem(panel({}, {100, 50}, ""));
    list->jumpToItem(6, {0.5f, 0.5f}, {0.5f, 0.5f});
    EXPECT_EQ(list->getCenterItem(), list->getItem(6));
    list->removeItem(99);
    list->removeItem(-1);
    list->removeItem(0);
    EXPECT_EQ(list->getItems().size(), 9u);
    EXPECT_FLOAT_EQ(list->getInnerContainerSize().height, 450);

    list->getItem(0)->setPosition(5, 5);
    list->setInnerContainerSize({100, 900});
    scene->addChild(list);
    frames(3);
    EXPECT_EQ(list->getItem(0)->getPosition(), (Vec2{5, 5}));
    EXPECT_FLOAT_EQ(list->getInnerContainerSize().height, 900);

    const Ptr<Widget> row = list->getItem(2);
    row->removeFromParent();
    EXPECT_EQ(list->getIndex(row.get()), -1);
    EXPECT_EQ(list->getItems().size(), 8u);
}

TEST_F(WidgetTest, APageTurnsByFingerOrByCodeAndTellsAtItsEnd)
{
    PageView* pages = PageView::create();
    pages->setContentSize({200, 100});
    for (int i = 0; i < 4; ++i)
        pages->addPage(Panel::create());
    scene->addChild(pages);
    int turns = 0;
    pages->addEventListener([&](Ref*, int event) { turns += event == 0; });
    drag({180, 50}, {60, 50});
    EXPECT_EQ(turns, 0);
    frames(60);
    EXPECT_EQ(pages->getCurrentPageIndex(), 1);
    EXPECT_EQ(turns, 1);
    pages->scrollToPage(3);
    frames(60);
    EXPECT_EQ(pages->getCurrentPageIndex(), 3);
    EXPECT_EQ(turns, 2);
}

struct Rows : TableSource {
    std::vector<float> heights = std::vector<float>(100, 20);
    int made = 0;
    Size tableCellSizeForIndex(TableView*, int index) override
    {
        return {100, heights[std::size_t(index)]};
    }
    TableCell* tableCellAtIndex(TableView* table, int) override
    {
        if (TableCell* cell = table->dequeueCell())
            return cell;
        ++made;
        return TableCell::create();
    }
    int numberOfCellsInTableView(TableView*) override { return int(heights.size()); }
};

TEST_F(WidgetTest, ATableMakesOnlyTheRowsInSightAndHoldsItsOffsetOverAReload)
{
    Rows rows;
    TableView* table = TableView::create(&rows, {100, 100});
    scene->addChild(table);
    EXPECT_FLOAT_EQ(table->getContentOffset().y, -1900);
    ASSERT_TRUE(table->cellAtIndex(0));
    EXPECT_FLOAT_EQ(table->cellAtIndex(0)->getPositionY(), 1980);
    for (float y = -1900; y <= 0; y += 7)
        table->setContentOffset({0, y});
    EXPECT_LE(rows.made, 8);

    // A row unfolds below the one on top: what is above stays in place.
    table->setContentOffset({0, -1500});
    ASSERT_TRUE(table->cellAtIndex(20));
    const float before = table->cellAtIndex(20)->convertToWorldSpace({}).y;
    rows.heights[22] = 60;
    table->reloadData();
    table->setContentOffset({0, -1540});
    EXPECT_FLOAT_EQ(table->cellAtIndex(20)->convertToWorldSpace({}).y, before);
}

TEST_F(WidgetTest, AReusedRowKeepsItsButtons)
{
    Rows rows;
    TableView* table = TableView::create(&rows, {100, 100});
    scene->addChild(table);
    table->cellAtIndex(0)->addChild(panel({}, {100, 20}, "row"));
    table->setContentOffset({0, 0});
    table->setContentOffset({0, -1900});
    for (float y = 90; y > 0; y -= 20)
        tap({50, y});
    EXPECT_EQ(told, "row ");
}

struct CellsTold : TableDelegate {
    std::string told;
    void tableCellTouched(TableView*, TableCell*) override { told += "touched "; }
    void tableCellHighlight(TableView*, TableCell*) override { told += "on "; }
    void tableCellUnhighlight(TableView*, TableCell*) override { told += "off "; }
};

TEST_F(WidgetTest, AButtonInARowIsNotTheRow)
{
    Rows rows;
    CellsTold cells;
    TableView* table = TableView::create(&rows, {100, 100});
    table->setDelegate(&cells);
    scene->addChild(table);
    table->cellAtIndex(0)->addChild(panel({}, {50, 20}, "button"));
    tap({25, 90});
    EXPECT_EQ(told, "button ");
    EXPECT_EQ(cells.told, "");
    tap({75, 90});
    EXPECT_EQ(std::exchange(cells.told, ""), "on off touched ");
    // Dragged from the button, the row neither lights up nor counts.
    for (const auto& [x, wanted] : {std::pair{25.0f, ""}, {75.0f, "on off "}}) {
        table->setContentOffset({0, -1900});
        finger(TouchPhase::began, {x, 90});
        finger(TouchPhase::moved, {x, 110});
        EXPECT_TRUE(table->isTouchMoved());
        finger(TouchPhase::ended, {x, 110});
        EXPECT_EQ(std::exchange(cells.told, ""), wanted);
    }
}

TEST_F(WidgetTest, AFieldTakesWholeCharactersUpToItsLength)
{
    TextField* field = TextField::create();
    field->setContentSize({100, 40});
    field->setAnchorPoint({0, 0});
    field->setMaxLength(3);
    scene->addChild(field);
    std::string events;
    field->addEventListener([&](Ref*, int event) { events += std::to_string(event); });
    tap({10, 10});
    Director::get().input().text("aé");
    Director::get().input().text("汉字");
    frames(1);
    EXPECT_EQ(field->getString(), "aé汉");
    Director::get().input().deleteBackward();
    frames(1);
    EXPECT_EQ(field->getString(), "aé");
    tap({500, 500});
    EXPECT_EQ(events, "02231");
    Director::get().input().text("x");
    frames(1);
    EXPECT_EQ(field->getString(), "aé");
}

TEST_F(WidgetTest, BarsTakeAnyNumber)
{
    LoadingBar* bar = LoadingBar::create();
    const std::pair<float, float> cases[] = {{-5, 0}, {50, 50}, {1e9f, 100}, {std::nanf(""), 0}};
    for (const auto& [given, shown] : cases) {
        bar->setPercent(given);
        EXPECT_EQ(bar->getPercent(), shown);
    }
}

} // namespace
