#pragma once

#include "samples/compiler/Names.h"

#include <map>
#include <string>

namespace samples {

// Makes the lists that tell a machine with little memory what to do about pictures, by file name. They name textures,
// which must lie in the `media` folder.
//
//   {"plist_scale.conf": ["gameUI.webp"],
//    "story_res_unload.conf": {"img": ["wall.png"], "plist": ["icon_ui.webp"], "atlas": []}}
//
// Of the sheets in a plain list it keeps smaller copies, so each gets a checksum: the copies are made anew when it has
// changed. The other lists are what it drops when the player leaves a part of the game.
std::map<std::string, std::string> compileMemoryLists(const Value& source, const Names& names,
                                                      const std::string& media);

}   // namespace samples
