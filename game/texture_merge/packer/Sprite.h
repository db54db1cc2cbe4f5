#pragma once

#include "engine/base/Value.h"
#include "engine/math/Vec.h"
#include "game/texture_merge/packer/MaxRects.h"

#include <string>
#include <vector>

namespace pkr {

// One frame on its way from its own picture to a page. Who is turned lies 90° clockwise.
struct Sprite {
    std::string name;
    engine::ValueList aliases;
    engine::Vec2 offset;        // of the region's middle from the untrimmed frame's, y up
    rbp::RectSize sourceSize;   // untrimmed
    float scaleRatio = 1;       // how much smaller than shown it is stored already

    // Where it comes from.
    std::string path;
    rbp::Rect region;   // as it lies there
    bool srcRotated = false;

    // Where it goes.
    int x = 0, y = 0;
    bool rotated = false;   // against how it lay

    rbp::RectSize uprightSize() const {
        return srcRotated ? rbp::RectSize{region.height, region.width} : rbp::RectSize{region.width, region.height};
    }
};

struct Page {
    int width = 0, height = 0;
    std::vector<Sprite> sprites;
};

}   // namespace pkr
