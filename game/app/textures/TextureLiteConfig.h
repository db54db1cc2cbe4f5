#pragma once

#include <string>
#include <utility>

// Parts of the game that have textures of their own.
enum class kTextureUnloadModule { match3 = 0, miniGames = 1, stories = 2 };

// How much the game saves on textures, by the device's level.
class TextureLiteConfig {
public:
    static float getMergeScaleFactor();                  // of the atlases that areas of the world are merged into
    static std::pair<bool, float> getPlistScaleData();   // whether sheets are stored smaller, and how much
    static std::string getPlistScaleConfigFile();
    static bool isTextureUnloadEnabled();   // whether a module's textures go when the player leaves it
    static std::string getTextureUnloadConfigFile(const kTextureUnloadModule& module);   // "" for none
    static bool isCharacterRbCacheEnabled();   // whether figures stay whole in memory
};
