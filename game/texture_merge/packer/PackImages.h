#pragma once

#include "engine/base/Value.h"
#include "game/texture_merge/packer/PackCfg.h"
#include "game/texture_merge/packer/PagePixels.h"

#include <functional>
#include <string>
#include <vector>

// The sprite packer: takes frames out of sheets and loose pictures, and makes new sheets of them.
namespace pkr {

struct PackedPage {
    std::string plistPath, imagePath;   // full
    engine::Dict plistData;
    Pixels pixels;   // premultiplied, as textures want them
};

using Packed = std::function<void(std::vector<PackedPage> pages)>;

// Packs in the background and calls back on the engine thread, with all files in place. Without pages the job has
// failed, which the log explains, and none of its files is left.
//
// The work goes in short steps, so that the end of the program needn't wait for it.
void packImages(PackCfg cfg, Packed done);

// The same on the calling thread, which is the engine's.
std::vector<PackedPage> packImagesNow(PackCfg cfg);

// Gives the pages' memory back without holding up a frame.
void discard(std::vector<PackedPage> pages);

// All textures that only the cache keeps, as soon as frames that were just let go have gone.
void removeUnusedTexturesDely();

}   // namespace pkr
