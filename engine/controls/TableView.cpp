/*
 * Shows a long list with cell nodes just for the rows in view and keeps used cells for later rows.
 * measure asks the source for row sizes and stores their running ends in _ends, visibleRows
 * searches these for the current offset, and updateCells makes what _shown lacks and moves the
 * rest to _free, where a source can fetch it through takeFreeCell. Scrolling enters at
 * updateCells, other changes at reload. While _updating is set both return at once, so calls from
 * inside the source start no second pass.
 */
#include "engine/controls/TableView.h"

#include <algorithm>

namespace engine {

TableCell* TableCell::create() {
    return createRef<TableCell>();
}

TableView* TableView::create(TableSource* source, Size viewSize) {
    return createRef<TableView>(source, viewSize);
}

bool TableView::init(TableSource* source, Size viewSize) {
    _direction = vertical;
    if (!ScrollView::init(viewSize, nullptr)) return false;
    // Must follow the base init, since reload does nothing while there is no container.
    setSource(source);
    return true;
}

void TableView::setSource(TableSource* source) {
    _source = source;
    // Null for a source that is no Ref; its owner must then keep it alive, as _source is a bare
    // pointer.
    _keptSource = dynamic_cast<Ref*>(source);
    reload();
}

void TableView::setFillOrder(int order) {
    if (order == _fillOrder) return;
    _fillOrder = order;
    reload();
}

void TableView::setDirection(int direction) {
    ScrollView::setDirection(direction == horizontal ? horizontal : vertical);
    reload();
}

void TableView::setViewSize(Size size) {
    ScrollView::setViewSize(size);
    if (_source) reload();
}

// --- Rows ---

void TableView::reload() {
    if (_updating || !_container) return;
    while (!_shown.empty()) putAway(_shown.begin()->first);
    measure();
    updateCells();
}

void TableView::refreshCell(int index) {
    if (_updating || !_shown.count(index)) return;
    putAway(index);
    updateCells();
}

TableCell* TableView::cellAt(int index) const {
    const auto found = _shown.find(index);
    return found == _shown.end() ? nullptr : found->second.get();
}

TableCell* TableView::takeFreeCell() {
    if (_free.empty()) return nullptr;
    const RefPtr<TableCell> cell(_free.back());
    _free.eraseAt(_free.size() - 1);
    // This reference is the one that autorelease gives up later, so the bare pointer outlives the
    // local RefPtr.
    cell->retain();
    cell->autorelease();
    return cell;
}

// The index must be in _shown, as the entry found is used unchecked.
void TableView::putAway(int index) {
    const auto found = _shown.find(index);
    const RefPtr<TableCell> cell = found->second;
    _shown.erase(found);
    cell->detach();
    cell->setIndex(-1);
    _free.push(cell);
}

// Asks for the sizes of all rows. The list keeps its distance from its first row, though its other end may move.
void TableView::measure() {
    const bool startsAtZero = isAcross() || _fillOrder == fromBottom;
    const Vec2 min = minContainerOffset();
    const float before = isAcross() ? getContentOffset().x : getContentOffset().y;
    // Filled from the top, the first row is at the container's far end, so the distance counts
    // from the minimum offset: minimum -800 and offset -700 give 100, and a new minimum of -1000
    // then leads to -900.
    const float scrolled = startsAtZero ? before : _ends.empty() ? 0 : before - min.y;

    // Running sums: sizes 50, 30 and 20 give 50, 80 and 100. Negative sizes count as 0, so the
    // sums never fall and can be searched by halves.
    _ends.clear();
    const int count = _source ? std::max(_source->numberOfCellsInTableView(this), 0) : 0;
    _ends.reserve(count);
    for (int i = 0; i < count; ++i)
        _ends.push_back(total() + std::max(lengthOf(_source->tableCellSizeForIndex(this, i)), 0.f));

    setContentSize(isAcross() ? Size(total(), getViewSize().height) : Size(getViewSize().width, total()));
    const float start = startsAtZero ? scrolled : minContainerOffset().y + scrolled;
    _container->setPosition(clamped(isAcross() ? Vec2(start, 0) : Vec2(0, start)));
    updatePlaces();
}

void TableView::updatePlaces() {
    for (const auto& [index, cell] : _shown) {
        if (index >= int(_ends.size())) continue;
        const float start = startOf(index);
        if (isAcross())
            cell->setPosition(start, 0);
        else
            cell->setPosition(0, _fillOrder == fromTop ? total() - _ends[index] : start);
    }
}

TableView::Range TableView::visibleRows() const {
    // The first row is made even when no row has a size yet: it may be the one that tells.
    if (total() <= 0) return {0, _ends.empty() ? 0 : 1};
    const Vec2 offset = getContentOffset();
    float low = isAcross() ? -offset.x : -offset.y;
    float high = low + lengthOf(getViewSize());
    // Turns container coordinates into distances from the top: with a total of 1000, a view height
    // of 200 and an offset of -800, low and high change from 800 and 1000 to 0 and 200. Rows of 50
    // then give the range 0 to 4.
    if (!isAcross() && _fillOrder == fromTop) {
        std::swap(low, high);
        low = total() - low;
        high = total() - high;
    }
    const auto first = std::upper_bound(_ends.begin(), _ends.end(), low);
    const auto last = std::lower_bound(first, _ends.end(), high);
    const int from = int(first - _ends.begin());
    return {from, std::min(int(last - _ends.begin()) + 1, int(_ends.size()))};
}

bool TableView::makeCell(int index) {
    const RefPtr<TableCell> cell(_source->tableCellAtIndex(this, index));
    if (!cell) return false;
    cell->setIndex(index);
    _shown[index] = cell;
    if (cell->getParent() != _container) _container->add(cell);
    return true;
}

void TableView::updateCells() {
    if (_updating || !_source || !_container) return;
    const RefPtr<TableView> self(this);
    _updating = true;

    // One row may tell its size, or that of all, only when it has been made: then the rest is looked at anew.
    std::vector<int> refused;
    // Rows already made are skipped, so each further pass follows at least one new row and the
    // loop ends.
    for (bool again = true; again;) {
        again = false;
        const Range rows = visibleRows();
        for (int i = rows.from; i < rows.to && !again; ++i) {
            if (_shown.count(i) || std::find(refused.begin(), refused.end(), i) != refused.end()) continue;
            if (!makeCell(i))
                refused.push_back(i);
            else if (lengthOf(_source->tableCellSizeForIndex(this, i)) != _ends[i] - startOf(i))
                again = true;
        }
        if (again) measure();
    }
    updatePlaces();

    const Range rows = visibleRows();
    // Gathered first, because putAway erases from the map that is walked here.
    std::vector<int> left;
    for (const auto& [index, _] : _shown)
        if (index < rows.from || index >= rows.to) left.push_back(index);
    for (const int index : left) putAway(index);
    _updating = false;
}

}   // namespace engine
