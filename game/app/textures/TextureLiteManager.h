#pragma once

#include "engine/base/Single.h"
#include "game/app/modules/Module.h"
#include "game/app/textures/PlistScaleHandler.h"
#include "game/app/textures/TextureLiteConfig.h"
#include "game/app/textures/TextureUnloadHandler.h"

// Keeps the game's textures small enough for this device.
class TextureLiteManager : public engine::Singleton<TextureLiteManager> {
public:
    TextureLiteManager();

    float getMergeScaleFactor() const { return TextureLiteConfig::getMergeScaleFactor(); }
    float getTextureScaleFactor() const { return TextureLiteConfig::getPlistScaleData().second; }
    bool isTextureUnloadEnabled() const { return TextureLiteConfig::isTextureUnloadEnabled(); }
    bool isCharacterRbCacheEnabled() const { return TextureLiteConfig::isCharacterRbCacheEnabled(); }

    // At the start, before any sheet is read: smaller copies of what is no longer the same go.
    void checkCleanPlistScaleSaveDir();
    void checkPlistScale();   // makes the missing ones, in the background

    void unloadTexture(const Module& module);   // which the player has left

private:
    PlistScaleHandler _scaler;
    TextureUnloadHandler _unloader;
};
