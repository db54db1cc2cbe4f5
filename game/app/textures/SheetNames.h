#pragma once

#include <string>

// "hud.plist" for "hud.webp": up to the first dot.
inline std::string sheetOfTexture(const std::string& texture) {
    return texture.substr(0, texture.find('.')) + ".plist";
}
