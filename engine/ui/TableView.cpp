#include "engine/ui/Scrolling.h"

namespace engine {

TableView* TableView::create(TableSource* source, Size size)
{
    auto* table = make<TableView>();
    table->source = source;
    table->setContentSize(size);
    table->reloadData();
    return table;
}

TableCell* TableView::dequeueCell()
{
    if (free.empty())
        return nullptr;
    TableCell* cell = free.back().get();
    // The caller adds it in this turn, or it goes.
    cell->retain();
    cell->autorelease();
    free.pop_back();
    return cell;
}

TableCell* TableView::cellAtIndex(int index) const
{
    for (const auto& cell : used)
        if (cell->index == index)
            return cell.get();
    return nullptr;
}

void TableView::recycle(std::size_t place)
{
    const Ptr<TableCell> cell = used[place];
    used.erase(used.begin() + long(place));
    if (delegate)
        delegate->tableCellWillRecycle(this, cell.get());
    // It comes back with its buttons.
    cell->removeFromParent(false);
    cell->index = -1;
    free.push_back(cell);
}

void TableView::reloadData()
{
    unhighlight();
    while (!used.empty())
        recycle(used.size() - 1);
    empty.clear();
    const bool across = getDirection() == Direction::horizontal;
    const int count = source ? source->numberOfCellsInTableView(this) : 0;
    starts.assign(1, 0);
    for (int i = 0; i < count; ++i) {
        const Size size = source->tableCellSizeForIndex(this, i);
        starts.push_back(starts.back() + (across ? size.width : size.height));
    }
    const Size view = getContentSize();
    setInnerContainerSize(across ? Size{starts.back(), view.height}
                                 : Size{view.width, starts.back()});
    showVisible();
}

void TableView::setContentOffset(Vec2 offset)
{
    setInnerContainerPosition(offset);
}

void TableView::showVisible()
{
    // The source may move the table while it fills a cell.
    if (!source || starts.empty() || showing)
        return;
    showing = true;
    const bool across = getDirection() == Direction::horizontal;
    const Size view = getContentSize(), all = getInnerContainerSize();
    const Vec2 place = getInnerContainerPosition();
    // The stretch in sight, measured from the first row
    const float from = across ? -place.x : all.height - view.height + place.y;
    const float to = from + (across ? view.width : view.height);
    const int count = int(starts.size()) - 1;
    const auto inSight = [&](int i) {
        return i < count && starts[std::size_t(i) + 1] > from && starts[std::size_t(i)] < to;
    };

    for (std::size_t i = used.size(); i-- > 0;)
        if (!inSight(used[i]->index))
            recycle(i);
    std::erase_if(empty, [&](int i) { return !inSight(i); });
    const auto first = std::upper_bound(starts.begin(), starts.end(), from);
    for (int i = std::max(0, int(first - starts.begin()) - 1); i < count && inSight(i); ++i) {
        if (cellAtIndex(i) || std::find(empty.begin(), empty.end(), i) != empty.end())
            continue;
        TableCell* cell = source->tableCellAtIndex(this, i);
        if (!cell) {
            empty.push_back(i);
            continue;
        }
        cell->index = i;
        cell->setAnchorPoint({0, 0});
        cell->setPosition(across ? Vec2{starts[std::size_t(i)], 0}
                                 : Vec2{0, all.height - starts[std::size_t(i) + 1]});
        used.push_back(cell);
        if (!cell->getParent())
            inner->addChild(cell);
    }
    showing = false;
}

void TableView::unhighlight()
{
    if (const Ptr<TableCell> cell = std::exchange(touched, nullptr))
        if (delegate && cell->index >= 0)
            delegate->tableCellUnhighlight(this, cell.get());
}

void TableView::onPressed(const Touch& touch)
{
    touchMoved = false;
    // A button in a row is not the row.
    if (!isPressedItself())
        return;
    const Vec2 inside = inner->convertToNodeSpace(touch.location);
    for (const auto& cell : used) {
        const auto i = std::size_t(cell->index);
        const bool across = getDirection() == Direction::horizontal;
        const float at = across ? inside.x : getInnerContainerSize().height - inside.y;
        if (at < starts[i] || at >= starts[i + 1])
            continue;
        touched = cell;
        if (delegate)
            delegate->tableCellHighlight(this, cell.get());
        return;
    }
}

void TableView::onDragStarted()
{
    touchMoved = true;
    unhighlight();
}

void TableView::onTapped(const Touch&)
{
    const Ptr<TableCell> cell = touched;
    unhighlight();
    if (cell && delegate && cell->index >= 0)
        delegate->tableCellTouched(this, cell.get());
}

} // namespace engine
