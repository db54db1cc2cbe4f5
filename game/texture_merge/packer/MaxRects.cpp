/*
 * Places rectangles one by one, each in the upper left corner of a free rectangle. insert asks
 * findPlace for the best place of every remaining size, takes the best of these and hands it to
 * place, which cuts it out of the free rectangles before the next round. The scores of all rules
 * are pairs compared from left to right, so the second number decides between equal first ones.
 */
#include "game/texture_merge/packer/MaxRects.h"

#include <algorithm>
#include <span>

namespace rbp {

namespace {

// Rectangles that merely share an edge don't overlap: one from 0 to 10 and one that begins at 10
// are apart.
bool overlap(const Rect& a, const Rect& b) {
    return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom();
}

// Shared edges count as inside, and so does an equal rectangle.
bool liesInside(const Rect& inner, const Rect& outer) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.right() <= outer.right() &&
           inner.bottom() <= outer.bottom();
}

bool liesInsideAny(const Rect& inner, std::span<const Rect> others) {
    return std::ranges::any_of(others, [&](const Rect& other) { return liesInside(inner, other); });
}

int commonLength(int fromA, int toA, int fromB, int toB) {
    return std::max(std::min(toA, toB) - std::max(fromA, fromB), 0);
}

// What is left of `free` above, below, left and right of `used`.
void split(const Rect& free, const Rect& used, std::vector<Rect>& pieces) {
    // The pieces above and below keep the full width, those at the sides the full height, so they
    // overlap in the corners. Cutting 40x30 from the corner of 100x100 leaves 100x70 below and
    // 60x100 to the right. `used` must overlap `free`, or the pieces would reach beyond it.
    if (used.y > free.y) pieces.push_back({free.x, free.y, free.width, used.y - free.y});
    if (used.bottom() < free.bottom())
        pieces.push_back({free.x, used.bottom(), free.width, free.bottom() - used.bottom()});
    if (used.x > free.x) pieces.push_back({free.x, free.y, used.x - free.x, free.height});
    if (used.right() < free.right()) pieces.push_back({used.right(), free.y, free.right() - used.right(), free.height});
}

}   // namespace

MaxRects::MaxRects(int width, int height, bool allowFlip) :
    _binWidth(width), _binHeight(height), _allowFlip(allowFlip), _freeRects{{0, 0, width, height}} {}

std::vector<MaxRects::Placement> MaxRects::insert(Rule rule, const std::vector<RectSize>& sizes,
                                                  std::vector<size_t>& indices) {
    std::vector<Placement> placements;
    while (true) {
        std::optional<Candidate> best;
        size_t bestIndex = 0;
        // All sizes are tried again in each round, because the last placement changed the free
        // rectangles and, for the contact rule, the neighbours.
        for (const size_t index : indices) {
            const auto candidate = findPlace(rule, sizes[index]);
            if (!candidate || (best && candidate->score >= best->score)) continue;
            best = candidate;
            bestIndex = index;
        }
        if (!best) return placements;
        place(best->rect);
        placements.push_back({bestIndex, best->rect});
        indices.erase(std::ranges::find(indices, bestIndex));
    }
}

std::optional<MaxRects::Candidate> MaxRects::findPlace(Rule rule, RectSize size) const {
    std::optional<Candidate> best;
    // A size without area gets no place and stays in `indices`.
    if (size.width <= 0 || size.height <= 0) return best;
    const auto consider = [&](const Rect& free, int width, int height) {
        if (width > free.width || height > free.height) return;
        const Rect rect{free.x, free.y, width, height};
        const Score rectScore = score(rule, free, rect);
        if (!best || rectScore < best->score) best = {rect, rectScore};
    };
    for (const Rect& free : _freeRects) {
        consider(free, size.width, size.height);
        if (_allowFlip) consider(free, size.height, size.width);
    }
    return best;
}

MaxRects::Score MaxRects::score(Rule rule, const Rect& free, const Rect& rect) const {
    // For 30x35 in a free 50x40 the rests are 20 and 5, so the short one is 5 and the long one 20.
    const int shortRest = std::min(free.width - rect.width, free.height - rect.height);
    const int longRest = std::max(free.width - rect.width, free.height - rect.height);
    switch (rule) {
    case Rule::shortSide: return {shortRest, longRest};
    case Rule::longSide: return {longRest, shortRest};
    case Rule::bestArea: return {int64_t(free.width) * free.height - int64_t(rect.width) * rect.height, shortRest};
    case Rule::bottomLeft: return {rect.bottom(), rect.x};
    case Rule::contactPoint: break;
    }
    // Negative, as the lower score wins and more contact is better.
    return {-contactOf(rect), 0};
}

int MaxRects::contactOf(const Rect& rect) const {
    int contact = 0;
    // In an empty bin that is bigger both ways, a 40x30 rectangle in the corner touches 30 at the
    // left and 40 at the top, which makes 70.
    if (rect.x == 0 || rect.right() == _binWidth) contact += rect.height;
    if (rect.y == 0 || rect.bottom() == _binHeight) contact += rect.width;
    for (const Rect& used : _usedRects) {
        if (used.x == rect.right() || used.right() == rect.x)
            contact += commonLength(used.y, used.bottom(), rect.y, rect.bottom());
        if (used.y == rect.bottom() || used.bottom() == rect.y)
            contact += commonLength(used.x, used.right(), rect.x, rect.right());
    }
    return contact;
}

// Only the new pieces can be superfluous: what lay inside one of them lay inside the rectangle that it was cut from.
void MaxRects::place(const Rect& rect) {
    // The pieces are cut before the overlapping free rectangles are erased, since they are made
    // from them.
    std::vector<Rect> pieces;
    for (const Rect& free : _freeRects)
        if (overlap(free, rect)) split(free, rect, pieces);
    std::erase_if(_freeRects, [&](const Rect& free) { return overlap(free, rect); });
    // Each piece is compared with the free rectangles, among them the pieces already kept, and
    // with the pieces after it. Of two equal pieces the later one therefore stays; comparing with
    // all pieces would drop both and lose free space.
    for (size_t i = 0; i < pieces.size(); ++i)
        if (!liesInsideAny(pieces[i], _freeRects) && !liesInsideAny(pieces[i], std::span(pieces).subspan(i + 1)))
            _freeRects.push_back(pieces[i]);
    _usedRects.push_back(rect);
}

}   // namespace rbp
