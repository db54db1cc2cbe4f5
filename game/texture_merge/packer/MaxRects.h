#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

namespace rbp {

struct RectSize {
    int width = 0, height = 0;
};

// From the bin's top left corner, y downwards.
struct Rect {
    int x = 0, y = 0, width = 0, height = 0;

    int right() const { return x + width; }
    int bottom() const { return y + height; }
    bool operator==(const Rect&) const = default;
};

// Which free place is the best for a rectangle.
enum class Rule {
    shortSide,      // the one that it fills most closely in one direction
    longSide,       // … in both directions
    bestArea,       // the smallest
    bottomLeft,     // the one where it reaches least far down
    contactPoint,   // the one where it touches most of others and of the bin
};

// Fills a bin with rectangles. It knows all the biggest free rectangles of the bin, which overlap each other, and in
// each round places that one of all remaining sizes which has the best place. Ties go to the earlier size, to the
// earlier free rectangle, and to the upright placement.
class MaxRects {
public:
    struct Placement {
        size_t index;   // of its size
        Rect rect;      // a turned one has its sides swapped
    };

    MaxRects(int width, int height, bool allowFlip);

    // In the order of placing. Of `indices`, which point into `sizes`, those remain that didn't fit.
    std::vector<Placement> insert(Rule rule, const std::vector<RectSize>& sizes, std::vector<size_t>& indices);

private:
    using Score = std::pair<int64_t, int64_t>;   // the lower, the better
    struct Candidate {
        Rect rect;
        Score score;
    };

    std::optional<Candidate> findPlace(Rule rule, RectSize size) const;
    Score score(Rule rule, const Rect& free, const Rect& rect) const;
    int contactOf(const Rect& rect) const;
    void place(const Rect& rect);

    int _binWidth, _binHeight;
    bool _allowFlip;
    std::vector<Rect> _usedRects;
    std::vector<Rect> _freeRects;   // none lies inside another
};

}   // namespace rbp
