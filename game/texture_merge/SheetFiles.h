#pragma once

#include "game/texture_merge/NameSets.h"

#include <string>

// Questions about a sheet that needn't be loaded for them. Any thread.
namespace tp {

NameSet getSpriteFramesNamesFromPlistFile(const std::string& plist);   // empty when it can't be read

// The webp of its name, else the png, else the picture that it names. "" when there is none.
std::string getExistTextureFullPathOfPlistName(const std::string& plist);

}   // namespace tp
