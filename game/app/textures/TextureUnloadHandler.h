#pragma once

#include "engine/base/Json.h"

#include <string>

// Frees the textures of a part of the game that the player has left. What anything but the caches still holds stays.
class TextureUnloadHandler {
public:
    // The list has the members "img", "plist" and "atlas", each with names of textures. All three must be there.
    void unloadTexture(const std::string& configFile);

private:
    void _unloadImg(const engine::Json& names);
    void _unloadPlist(const engine::Json& names);
};
