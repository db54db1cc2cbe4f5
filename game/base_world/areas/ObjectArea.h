#pragma once

#include "engine/math/Rect.h"
#include "engine/textures/SpriteFrames.h"

#include <map>
#include <string>

namespace bworld {

class BaseObject;

// A part of the map while the game runs: the things in it, and how far the sheets that they show have been merged into
// atlases of its own.
struct ObjectArea {
    using Names = engine::SpriteFrames::Sheets;
    enum class MergeState { unexamined = 0, requested = 1, ready = 2 };

    std::string name;
    int zOrderBase = 0;
    std::map<std::string, BaseObject*> objects;   // the registry takes each out before it ends
    engine::Rect rect;                            // round their display cells

    MergeState mergeState = MergeState::unexamined;
    unsigned mergeCount = 0;
    Names loadedMergePlists;
    // What was loaded beside the atlases, and can go with the next merge.
    Names needClearPlists, needClearTexturePaths;
};

}   // namespace bworld
