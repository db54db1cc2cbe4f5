#pragma once

#include "engine/math/Mat4.h"

namespace engine {

// Looks at a stage from so far away that points at depth 0 fall on the picture's pixels.
struct Camera {
    explicit Camera(Size stage);

    Vec3 eye;
    Mat4 projection;   // projection × camera: world points to the clip space
};

}   // namespace engine
