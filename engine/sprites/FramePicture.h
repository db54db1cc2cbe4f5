#pragma once

#include "engine/textures/SpriteFrame.h"

namespace engine {

// Where a frame's pixels lie: in the texture, and in a node that shows it at some size.
struct FramePicture {
    // The trimmed picture in the node's points, stretched with the content size.
    FramePicture(const SpriteFrame& frame, Size contentSize, bool flipX = false, bool flipY = false);

    // Texture coordinates of a place in the trimmed picture, counted from its upper left corner: 0 to 1 each.
    Vec2 uv(float right, float down) const { return origin + across * right + downwards * down; }

    Rect box;
    Vec2 origin, across, downwards;
};

}   // namespace engine
