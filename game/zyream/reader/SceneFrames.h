#pragma once

#include "engine/textures/SpriteFrames.h"

#include <set>
#include <string>

namespace zyream {

// The picture that a scene file means by a frame's name and, maybe, its sheet's; for readers and timelines alike.
//
// A frame from one of `plists` wins (an empty set: from any sheet). Then comes the sheet named, else the image file of
// that name; both lie under `rootPath`. What is nowhere is null, or the engine's placeholder if wanted.
// Sheets in `asked` aren't loaded again, new ones are noted there.
engine::SpriteFrame* findSceneFrame(const std::string& frame, const std::string& sheet, const std::string& rootPath,
                                    const engine::SpriteFrames::Sheets& plists, bool useDefault,
                                    std::set<std::string>* asked = nullptr);

}   // namespace zyream
