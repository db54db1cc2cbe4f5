#pragma once

#include <string>
#include <utility>

// How much the game saves on textures, by the device's level.
class TextureLiteConfig {
public:
    static float getMergeScaleFactor();                  // of the atlases that areas of the world are merged into
    static std::pair<bool, float> getPlistScaleData();   // whether sheets are stored smaller, and how much
    static std::string getPlistScaleConfigFile();
    static bool isTextureUnloadEnabled();
    static bool isCharacterRbCacheEnabled();   // whether figures stay whole in memory
};
