#pragma once

#include "engine/math/Rect.h"

#include <vector>

namespace engine {
class Image;
}

namespace building {

// A piece of the ground, and what it is covered with.
struct GroundPatch {
    enum Cover { red, green, blue, rest, mixed };   // the first four as the channels of the picture of shares

    engine::Rect part;   // of that picture: 0 to 1, from its top left corner
    Cover cover;
};

// Cuts the ground into patches without gaps. Only a patch that is mixed needs more than one picture to be drawn.
std::vector<GroundPatch> cutIntoPatches(const engine::Image& shares);

}   // namespace building
