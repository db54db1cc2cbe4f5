#include "game/app/textures/TextureLiteManager.h"

TextureLiteManager::TextureLiteManager() : _scaler(TextureLiteConfig::getPlistScaleConfigFile()) {}

void TextureLiteManager::checkCleanPlistScaleSaveDir() {
    if (TextureLiteConfig::getPlistScaleData().first)
        _scaler.checkCleanPlistScaleSaveDir();
    else
        _scaler.removePlistScaleSaveDir();
}

void TextureLiteManager::checkPlistScale() {
    const auto [wanted, scale] = TextureLiteConfig::getPlistScaleData();
    if (wanted) _scaler.checkPlistScale(scale);
}

void TextureLiteManager::unloadTexture(const Module& module) {
    if (isTextureUnloadEnabled()) _unloader.unloadTexture(module.unloadList);
}
