/*
 * Lines widgets up in a row or a column inside a scroll view, and finds the one to stop at. The
 * list holds a reference of its own to each item, beside the item's place among inner's children,
 * and getItems() drops those that have left inner, so the other methods go through it before they
 * use an index. doLayout() sets the inner size and the items' positions, while placeFor() turns an
 * item into a scroll position for jumps, scrolling and the magnet. The page view adds pages as
 * large as the view and turns by one at a time.
 */
#include "engine/ui/Scrolling.h"

namespace engine {

namespace {
// As it stands in the list: a scaled row takes its scaled room.
Size roomOf(const Widget* item)
{
    const Size size = item->getContentSize();
    // A mirrored item, with a scale of -1, still takes up positive room.
    return {size.width * std::abs(item->getScaleX()), size.height * std::abs(item->getScaleY())};
}
Vec2 cornerOf(const Widget* item)
{
    const Size room = roomOf(item);
    const Vec2 anchor = item->getAnchorPoint();
    // The position belongs to the anchor: at 50, with a width of 40 and an anchor of 0.5, the
    // corner is at 30.
    return item->getPosition() - Vec2{room.width * anchor.x, room.height * anchor.y};
}
} // namespace

ListView::~ListView()
{
    for (Widget* item : items)
        item->release();
}

const std::vector<Widget*>& ListView::getItems() const
{
    // An item can leave inner without removeItem(). The list's reference has kept it alive until
    // here, so it can still be asked for its parent, and is given back now. Indexes behind it move
    // down by one.
    std::erase_if(items, [this](Widget* item) {
        if (item->getParent() == inner)
            return false;
        item->release();
        return true;
    });
    return items;
}

void ListView::pushBackCustomItem(Widget* item)
{
    insertCustomItem(item, int(getItems().size()));
}

void ListView::insertCustomItem(Widget* item, int index)
{
    // An index equal to the count appends. An item that already has a parent is refused, and no
    // reference is taken.
    if (!item || item->getParent() || index < 0 || index > int(getItems().size()))
        return;
    item->retain();
    items.insert(items.begin() + index, item);
    inner->addChild(item, item->getLocalZOrder());
    doLayout();
}

void ListView::removeItem(int index)
{
    Widget* item = getItem(index);
    if (!item)
        return;
    // Taken out of the list before it leaves inner: a getItems() call in between would otherwise
    // release it as well.
    items.erase(items.begin() + index);
    inner->removeChild(item);
    item->release();
    doLayout();
}

void ListView::removeLastItem()
{
    // For an empty list this asks for -1, which getItem() answers with null, so nothing happens.
    removeItem(int(getItems().size()) - 1);
}

void ListView::removeAllItems()
{
    getItems();
    std::vector<Widget*> gone;
    // The list is already empty while the items leave, so getItems() can't release one of them a
    // second time.
    gone.swap(items);
    for (Widget* item : gone) {
        inner->removeChild(item);
        item->release();
    }
    selected = -1;
    doLayout();
}

Widget* ListView::getItem(int index) const
{
    const auto& all = getItems();
    return index >= 0 && index < int(all.size()) ? all[std::size_t(index)] : nullptr;
}

int ListView::getIndex(const Widget* item) const
{
    const auto& all = getItems();
    const auto place = std::find(all.begin(), all.end(), item);
    return place == all.end() ? -1 : int(place - all.begin());
}

void ListView::setItemsMargin(float margin)
{
    this->margin = margin;
    doLayout();
}

void ListView::setPadding(float padding)
{
    this->padding = padding;
    doLayout();
}

void ListView::setGravity(int gravity)
{
    this->gravity = gravity;
    doLayout();
}

void ListView::doLayout()
{
    const auto& all = getItems();
    const bool across = getDirection() == Direction::horizontal;
    // Margins stand between items only: three items of 50 with a margin of 10 and a padding of 5
    // need 10 + 20 + 150 = 180. The max keeps an empty list from counting a negative gap.
    float length = padding * 2 + margin * float(std::max<int>(0, int(all.size()) - 1));
    for (const Widget* item : all)
        length += across ? roomOf(item).width : roomOf(item).height;
    const Size view = laidOut = getContentSize();
    setInnerContainerSize(across ? Size{length, view.height} : Size{view.width, length});

    // Read back after it was set, so that the items are placed by the size the container really
    // has.
    const Size whole = getInnerContainerSize();
    float at = padding;
    for (Widget* item : all) {
        const Size room = roomOf(item);
        // Gravity 0, 1 or 2 puts none, half or all of the spare room before the item: left,
        // middle, right in a column, and bottom, middle, top in a row.
        const float aside =
            float(gravity) / 2 * (across ? whole.height - room.height : whole.width - room.width);
        // A column runs down from the top while y grows upwards: in a height of 200, an item of 50
        // at 5 gets its corner at 145.
        const Vec2 corner = across ? Vec2{at, aside} : Vec2{aside, whole.height - at - room.height};
        const Vec2 anchor = item->getAnchorPoint();
        item->setPosition(corner + Vec2{room.width * anchor.x, room.height * anchor.y});
        at += (across ? room.width : room.height) + margin;
    }
}

// Gives the container position that brings a point of the item onto a point of the view, both as
// shares of their sizes. With a view of 300, an item of 100 at 400 and 0.5 for both, it is 150 -
// 400 - 50 = -300, before clamping. For an unknown index it is the present position, so nothing
// moves.
Vec2 ListView::placeFor(int index, Vec2 viewPoint, Vec2 itemPoint) const
{
    const Widget* item = getItem(index);
    if (!item)
        return getInnerContainerPosition();
    const Size view = getContentSize(), room = roomOf(item);
    const Vec2 corner = cornerOf(item);
    return clamped({view.width * viewPoint.x - corner.x - room.width * itemPoint.x,
                    view.height * viewPoint.y - corner.y - room.height * itemPoint.y});
}

void ListView::jumpToItem(int index, Vec2 viewPoint, Vec2 itemPoint)
{
    setInnerContainerPosition(placeFor(index, viewPoint, itemPoint));
}

void ListView::scrollToItem(int index, Vec2 viewPoint, Vec2 itemPoint, float seconds)
{
    scrollTo(placeFor(index, viewPoint, itemPoint), seconds);
}

int ListView::nearestToCentre(Vec2 place) const
{
    const Size view = getContentSize();
    // The view's middle as the container sees it: with a view of 300 and the container at -300, it
    // is 450.
    const Vec2 middle = Vec2{view.width / 2, view.height / 2} - place;
    const auto& all = getItems();
    int nearest = -1;
    float least = 0;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Size room = roomOf(all[i]);
        const float way =
            (cornerOf(all[i]) + Vec2{room.width / 2, room.height / 2} - middle).length();
        // Of two items equally far away the earlier one stays; an empty list gives -1.
        if (nearest >= 0 && way >= least)
            continue;
        nearest = int(i);
        least = way;
    }
    return nearest;
}

Widget* ListView::getCenterItem() const
{
    return getItem(nearestToCentre(getInnerContainerPosition()));
}

Vec2 ListView::restingPlace(Vec2 wanted) const
{
    if (magnet == Magnet::none || getItems().empty())
        return clamped(wanted);
    // Clamped first, so that the nearest item is sought from a place the list can really reach.
    return placeFor(nearestToCentre(clamped(wanted)), {0.5f, 0.5f}, {0.5f, 0.5f});
}

void ListView::onPressed(const Touch& touch)
{
    const auto& all = getItems();
    for (std::size_t i = 0; i < all.size(); ++i) {
        if (!all[i]->isVisible() || !all[i]->hit(touch.location))
            continue;
        // Stored before the event, so that its handler finds the new selection. The loop ends
        // right after it, as the handler may change the list being walked.
        selected = int(i);
        sendEvent(0);
        return;
    }
}

void ListView::onTapped(const Touch& touch)
{
    // A tap counts when it ends on the item that is selected, by the index kept from the press.
    const Widget* item = getItem(selected);
    if (item && item->hit(touch.location))
        sendEvent(1);
}

void ListView::copyTo(Widget& copy) const
{
    ScrollView::copyTo(copy);
    auto& list = static_cast<ListView&>(copy);
    list.margin = margin;
    list.padding = padding;
    list.gravity = gravity;
    list.magnet = magnet;
}

void ListView::copyChildrenTo(Widget& copy) const
{
    auto& list = static_cast<ListView&>(copy);
    // The clones go in through the list itself, which takes its references and lays them out. The
    // scroll position comes last, because it depends on the inner size they make.
    for (const Widget* item : getItems())
        list.pushBackCustomItem(item->clone());
    list.setInnerContainerPosition(getInnerContainerPosition());
}

// Page view

bool PageView::init()
{
    if (!ListView::init())
        return false;
    setDirection(Direction::horizontal);
    return true;
}

void PageView::setContentSize(Size size)
{
    ListView::setContentSize(size);
    // The pages get their size before doLayout() measures them.
    for (Widget* page : getItems())
        page->setContentSize(size);
    doLayout();
}

void PageView::addPage(Widget* page)
{
    if (!page)
        return;
    page->setContentSize(getContentSize());
    pushBackCustomItem(page);
}

void PageView::setCurrentPageIndex(int index)
{
    if (!getItem(index))
        return;
    jumpToItem(index, {0, 0}, {0, 0});
    // Stores the new page and reports it, unless it was the current one already.
    onArrived();
}

void PageView::scrollToPage(int index)
{
    if (getItem(index))
        scrollToItem(index, {0, 0}, {0, 0}, 0.4f);
}

Vec2 PageView::restingPlace(Vec2 wanted) const
{
    // From page 2, a throw that would come to rest at page 5 stops at page 3.
    const int nearest = nearestToCentre(clamped(wanted));
    // One page a turn, however fast the finger was.
    return placeFor(std::clamp(nearest, page - 1, page + 1), {0, 0}, {0, 0});
}

void PageView::onArrived()
{
    const int now = nearestToCentre(getInnerContainerPosition());
    if (now < 0 || now == page)
        return;
    // Set before the event, so that a handler that leads back here for the same page doesn't
    // report it twice.
    page = now;
    sendEvent(0);
}

} // namespace engine
