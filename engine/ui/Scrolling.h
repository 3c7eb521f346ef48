#pragma once

#include "engine/ui/Widgets.h"

namespace engine {

enum class Direction { none = 0, vertical = 1, horizontal = 2, both = 3 };

// A window onto a larger inner container, dragged by a finger, gliding on when let go. Children go
// into the container.
class ScrollView : public Panel {
public:
    static constexpr int scrolling = 4, containerMoved = 9, autoscrollEnded = 12;
    static ScrollView* create() { return make<ScrollView>(); }
    bool init() override;
    void setContentSize(Size size) override;
    // Hears of 4 scrolling, 9 the container moved, 12 an automatic scroll ended.
    void addScrollListener(EventCallback scrolled) { onScroll = std::move(scrolled); }

    Node* getInnerContainer() const { return inner; }
    // Never smaller than the view. The upper left corner stays where it is.
    void setInnerContainerSize(Size size);
    Size getInnerContainerSize() const { return inner->getContentSize(); }
    void setInnerContainerPosition(Vec2 place);
    Vec2 getInnerContainerPosition() const { return inner->getPosition(); }
    void setDirection(Direction direction) { this->direction = direction; }
    Direction getDirection() const { return direction; }
    void setBounce(bool bounce) { this->bounce = bounce; }
    void setScrollBar(bool shown, bool autoHide = true);

    // Percent from the top, or from the left.
    void jumpToPercent(Vec2 percent);
    void scrollToPercent(Vec2 percent, float seconds, bool attenuated = true);
    void scrollTo(Vec2 containerPosition, float seconds, bool attenuated = true);
    void jumpToTop();
    void jumpToLeft();
    void jumpToRight();
    void stopScrolling();
    bool isDragging() const { return dragging; }

    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;
    // A widget inside that keeps its touch for itself hands the finger on all the same: the view
    // can be dragged from it.
    void followFinger(const Touch& touch, TouchPhase phase);
    void update(float seconds) override;
    void onExit() override;
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override;

protected:
    Vec2 clamped(Vec2 place) const;
    // Where the container comes to rest when it was let go on its way to `wanted`.
    virtual Vec2 restingPlace(Vec2 wanted) const { return clamped(wanted); }
    virtual void onMoved() {}
    virtual void onArrived() {}
    // A finger touched, or left, a place of the container without dragging it.
    virtual void onPressed(const Touch&) {}
    virtual void onTapped(const Touch&) {}
    virtual void onDragStarted() {}
    // Whether the finger came down on the view itself, and not on a widget that took it.
    bool isPressedItself() const { return pressedItself; }
    void moveContainer(Vec2 place);
    Widget* createClone() const override { return ScrollView::create(); }
    void copyTo(Widget& copy) const override;
    void copyChildrenTo(Widget& copy) const override;

    Node* childrenHolder() const override { return inner ? inner : Node::childrenHolder(); }

    Node* inner = nullptr;
    Direction direction = Direction::vertical;

private:
    Vec2 placeFromPercent(Vec2 percent) const;
    void sendScroll(int event);
    EventCallback onScroll;
    void follow(const Touch& touch, TouchPhase phase);
    void letGo();
    bool bounce = false, dragging = false, scrollAttenuated = true, fingerDown = false;
    bool pressedItself = false;
    bool barShown = false, barHides = true;
    int fingerId = 0;
    Vec2 velocity, before, scrollFrom, scrollGoal;
    float scrollSeconds = 0, scrollDone = 0, barOpacity = 0;
};

// Rows or columns laid out one after another. It lays out only when an item comes or goes or when
// asked, and never moves hand-placed items back. Events of touches on an item: 0 began, 1 ended
// without dragging.
class ListView : public ScrollView {
public:
    enum class Magnet { none, centre };
    static ListView* create() { return make<ListView>(); }
    ~ListView() override;

    // An index out of range has no effect.
    void pushBackCustomItem(Widget* item);
    void insertCustomItem(Widget* item, int index);
    void removeItem(int index);
    void removeLastItem();
    void removeAllItems();
    const std::vector<Widget*>& getItems() const;
    Widget* getItem(int index) const;
    int getIndex(const Widget* item) const; // -1 when it is none

    void setItemsMargin(float margin);
    void setPadding(float padding);
    // Across the direction: 0 low side, 1 centre, 2 high side
    void setGravity(int gravity);
    void setMagnet(Magnet magnet) { this->magnet = magnet; }
    void doLayout();
    // The view's size when it was last laid out
    Size getLaidOutSize() const { return laidOut; }

    // Brings the item's point to the view's point (shares of their sizes).
    void jumpToItem(int index, Vec2 viewPoint, Vec2 itemPoint);
    void scrollToItem(int index, Vec2 viewPoint, Vec2 itemPoint, float seconds = 1);
    Widget* getCenterItem() const;
    int getCurSelectedIndex() const { return selected; }

protected:
    Vec2 restingPlace(Vec2 wanted) const override;
    void onPressed(const Touch& touch) override;
    void onTapped(const Touch& touch) override;
    Widget* createClone() const override { return ListView::create(); }
    void copyTo(Widget& copy) const override;
    void copyChildrenTo(Widget& copy) const override;
    Vec2 placeFor(int index, Vec2 viewPoint, Vec2 itemPoint) const;
    int nearestToCentre(Vec2 place) const;

private:
    // Retained; those that removed themselves are dropped at the next look.
    mutable std::vector<Widget*> items;
    float margin = 0, padding = 0;
    Size laidOut;
    int gravity = 1, selected = -1;
    Magnet magnet = Magnet::none;
};

// Whole pages side by side. The event (0) comes at the end of a turn, by finger or by code.
class PageView : public ListView {
public:
    static PageView* create() { return make<PageView>(); }
    bool init() override;
    void setContentSize(Size size) override;
    void addPage(Widget* page);
    int getPageCount() const { return int(getItems().size()); }
    int getCurrentPageIndex() const { return page; }
    void setCurrentPageIndex(int index); // at once
    void scrollToPage(int index);

protected:
    Vec2 restingPlace(Vec2 wanted) const override;
    void onArrived() override;
    void onPressed(const Touch&) override {}
    void onTapped(const Touch&) override {}
    Widget* createClone() const override { return PageView::create(); }

private:
    int page = 0;
};

class TableCell : public Node {
public:
    static TableCell* create() { return make<TableCell>(); }
    int index = -1;
};

class TableView;
struct TableSource {
    virtual ~TableSource() = default;
    virtual Size tableCellSizeForIndex(TableView* table, int index) = 0;
    // May take back a free cell of the table, in its old state; null leaves the row empty.
    virtual TableCell* tableCellAtIndex(TableView* table, int index) = 0;
    virtual int numberOfCellsInTableView(TableView* table) = 0;
};
struct TableDelegate {
    virtual ~TableDelegate() = default;
    virtual void tableCellTouched(TableView*, TableCell*) {}
    virtual void tableCellHighlight(TableView*, TableCell*) {}
    virtual void tableCellUnhighlight(TableView*, TableCell*) {}
    virtual void tableCellWillRecycle(TableView*, TableCell*) {}
};

// A long list that makes only the cells in sight, and uses them again. Vertical ones fill from the
// top down.
class TableView : public ScrollView {
public:
    static TableView* create(TableSource* source, Size size);
    void setDelegate(TableDelegate* delegate) { this->delegate = delegate; }
    // A free cell, or null.
    TableCell* dequeueCell();
    TableCell* cellAtIndex(int index) const;
    // The offset stays as far as the new length allows.
    void reloadData();
    // The container's place, without animation
    Vec2 getContentOffset() const { return getInnerContainerPosition(); }
    void setContentOffset(Vec2 offset);
    bool isTouchMoved() const { return touchMoved; }

protected:
    void onMoved() override { showVisible(); }
    void onPressed(const Touch& touch) override;
    void onTapped(const Touch& touch) override;
    void onDragStarted() override;

private:
    void showVisible();
    void recycle(std::size_t place);
    void unhighlight();
    TableSource* source = nullptr;
    TableDelegate* delegate = nullptr;
    std::vector<Ptr<TableCell>> used, free;
    // Rows that the source left empty, so that it isn't asked every frame.
    std::vector<int> empty;
    // Where each row starts, and the end of the last one.
    std::vector<float> starts;
    bool touchMoved = false, showing = false;
    Ptr<TableCell> touched;
};

// Pieces of text, pictures and nodes in lines.
class RichText : public Widget {
public:
    static RichText* create() { return make<RichText>(); }
    void pushText(Color color, int opacity, const std::string& text, const std::string& font,
                  float size, bool shadow = false, Color shadowColor = {0, 0, 0, 255},
                  Vec2 shadowOffset = {2, -2});
    void pushImage(const std::string& picture, Color color = {}, int opacity = 255);
    void pushNode(Node* node);
    void pushNewLine();
    // Wraps in the content width; free width otherwise.
    void setWrap(bool wrap);
    void setContentSize(Size size) override;
    // Sets the natural size at once.
    void formatText();
    void visit(Renderer& renderer, const Transform& parentToWorld, float parentOpacity) override;

private:
    struct Element {
        Ptr<Node> node;
        bool newLine = false;
    };
    void place(std::vector<std::vector<Node*>>& lines);
    std::vector<Element> elements;
    bool wrap = false, formatted = false;
    float wrapWidth = 0;
};

} // namespace engine
