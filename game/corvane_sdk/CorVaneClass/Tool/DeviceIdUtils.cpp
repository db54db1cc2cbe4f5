#include "game/corvane_sdk/CorVaneClass/Tool/DeviceIdUtils.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

std::string DeviceIdUtils::getDeviceId() {
    static constexpr std::string_view kKey = "diu_did_21038";
    // An id of this length was made up by the game and says nothing about the device.
    static constexpr size_t kMadeUpLength = 50;

    const std::string known = engine::settings().getText(kKey);
    if (!known.empty()) return known;
    const std::string id = CorvaneFile::getInstance()->getDeviceId();
    if (id.size() == kMadeUpLength) return CorvanePlatform::getInstance()->getLocalSharedDeviceId();
    if (!id.empty()) engine::settings().setText(kKey, id);
    return id;
}
