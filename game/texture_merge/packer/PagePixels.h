#pragma once

#include "engine/base/Bytes.h"
#include "game/texture_merge/packer/PackCfg.h"
#include "game/texture_merge/packer/Sprite.h"

#include <optional>

namespace pkr {

// RGBA, rows from the top, without gaps.
struct Pixels {
    int width = 0, height = 0;
    engine::Bytes bytes;
};

// Copies the page's sprites out of their pictures, of which one at a time is in memory, and scales the whole. Not
// premultiplied: at full size every pixel is the very one of its source. None when a picture can't be read.
//
// At full size each sprite also brings the ring of pixels that lay round it, which smooth drawing mixes into its edge.
std::optional<Pixels> composePage(const Page& page, const PackCfg& cfg);

}   // namespace pkr
