#pragma once

#include "engine/math/Vec.h"

#include <cstdint>
#include <vector>

namespace engine {

// The triangles that fill a polygon, three indices each. One that crosses itself may be filled in part.
std::vector<uint16_t> cutIntoTriangles(const std::vector<Vec2>& points);

}   // namespace engine
