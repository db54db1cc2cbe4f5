#pragma once

namespace engine {
class SkeletonSheet;
}

// Lets the parts of a skeleton's figure be used as single pictures, each under its region's name and ".png".
void createSpriteFrame(const engine::SkeletonSheet* atlas);
