#pragma once

#include "engine/images/Decoders.h"
#include "game/texture_merge/packer/PackCfg.h"
#include "game/texture_merge/packer/Sprite.h"

#include <optional>
#include <vector>

// Finds the frames that are to be packed. Any thread.
namespace pkr {

// Sheets, frames and files that aren't there are passed over. So is a name that stands for several pictures: an atlas
// could hold only one of them. None when a loose picture is damaged.
std::optional<std::vector<Sprite>> collectSprites(const PackCfg& cfg);

// The pictures that lie in a folder, by the endings "webp", "png" and "jpg".
std::vector<std::string> getImagesFromDir(const std::string& folder);

// The files that `collectSprites` takes frames and pixels from, as far as they are there.
std::vector<std::string> findSourceFiles(const PackCfg& cfg);

// Narrows a sprite that covers the whole picture to what is not clear, with a margin of one pixel.
void trim(const engine::images::Decoded& picture, Sprite& sprite);

}   // namespace pkr
