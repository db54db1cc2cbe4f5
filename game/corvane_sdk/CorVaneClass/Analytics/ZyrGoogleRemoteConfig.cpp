#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleRemoteConfig.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

namespace zyrgoogle {

ZyrGoogleRemoteConfig::ZyrGoogleRemoteConfig() {
    CorvanePlatform::getInstance()->remoteConfigFetchAndActivate();
}

std::string ZyrGoogleRemoteConfig::getJson(const std::string& key, engine::Json& out) {
    engine::Json::Error error;
    const auto value = engine::Json::parse(CorvanePlatform::getInstance()->getGoogleRemoteConfigString(key), &error);
    if (error.reason.empty()) out = value;
    return error.reason;
}

void ZyrGoogleRemoteConfig::callbackWithFetchActiveFinished() {
    const auto callbacks = _callbacks;   // one of them may register another
    for (const auto& callback : callbacks) callback();
}

}   // namespace zyrgoogle
