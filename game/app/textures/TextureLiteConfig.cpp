#include "game/app/textures/TextureLiteConfig.h"

#include "game/app/textures/DeviceManager.h"

namespace {

struct Level {
    float mergeScale;
    bool scalesSheets;
    float sheetScale;
    bool unloads, keepsFigures;
};

constexpr Level kLevels[] = {
    {0.5f, true, 0.7f, true, false},
    {0.7f, true, 0.85f, true, true},
    {0.9f, false, 1, false, true},
    {1, false, 1, false, true},
};

const Level& level() {
    return kLevels[DeviceManager::getInstance()->getDeviceLevel()];
}

}   // namespace

float TextureLiteConfig::getMergeScaleFactor() {
    return level().mergeScale;
}

std::pair<bool, float> TextureLiteConfig::getPlistScaleData() {
    return {level().scalesSheets, level().sheetScale};
}

std::string TextureLiteConfig::getPlistScaleConfigFile() {
    return "plist_scale.conf";
}

bool TextureLiteConfig::isTextureUnloadEnabled() {
    return level().unloads;
}

bool TextureLiteConfig::isCharacterRbCacheEnabled() {
    return level().keepsFigures;
}
