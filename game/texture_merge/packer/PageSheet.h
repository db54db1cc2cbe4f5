#pragma once

#include "engine/base/Value.h"
#include "game/texture_merge/packer/PackCfg.h"
#include "game/texture_merge/packer/Sprite.h"

#include <string>

namespace pkr {

// The page as a property list of frames, in the form that `SpriteFrames` reads.
engine::Dict describePage(const Page& page, const std::string& pictureName, const PackCfg& cfg);

}   // namespace pkr
