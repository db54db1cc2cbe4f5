#include "game/corvane_sdk/CorVaneClass/Tool/java/PlatformNatives.h"

#include "engine/app/Services.h"
#include "engine/events/Events.h"
#include "engine/java/Java.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleRemoteConfig.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "kits/java/Names.h"

using engine::Value;

namespace platformnatives {

namespace {

using Arguments = std::vector<Value>;

struct Native {
    std::string_view name, signature;
    Value (*body)(const Arguments& arguments);
};

Value deviceIdFound(const Arguments& arguments) {
    const std::string id = arguments[0].toText();
    CorvaneAdController::getInstance()->firstRequestAdMap(id);
    CorvaneIconAdController::getInstance()->firstRequestAd(id);
    CorvaneTableViewAdController::getInstance()->firstRequestAd(id);
    return {};
}

// A text that comes before the game has started the SDK has nobody to reach.
Value interstitialCallback(const Arguments& arguments) {
    CorvaneDelegate* delegate = CorvaneSdk::getInstance()->getCorvaneDelegate();
    if (delegate) delegate->corvaneInterstitialAdCallback(arguments[0].toText());
    return {};
}

Value sendMessage(const Arguments& arguments) {
    if (engine::services())
        engine::events().send(engine::Event<std::string>{arguments[0].toText()}, arguments[1].toText());
    return {};
}

constexpr Native kNatives[] = {
    {javaside::native::kHasDeviceId, "()Z",
     [](const Arguments&) -> Value { return !CorvaneFile::getInstance()->getDeviceId().empty(); }},
    {javaside::native::kDeviceIdFound, "(S)V", deviceIdFound},
    {javaside::native::kInterstitialCallback, "(S)V", interstitialCallback},
    {javaside::native::kHasInterstitial, "(S)Z",
     [](const Arguments& a) -> Value { return CorvaneAdController::getInstance()->isHasAd(a[0].toText()); }},
    {javaside::native::kSendMessage, "(SS)V", sendMessage},
    {javaside::native::kRemoteConfigFetched, "()V",
     [](const Arguments&) -> Value {
         zyrgoogle::ZyrGoogleRemoteConfig::getInstance()->callbackWithFetchActiveFinished();
         return {};
     }},
};

}   // namespace

void provide() {
    for (const Native& native : kNatives) {
        engine::java::provide(javaside::kPlatform, native.name, javaside::signature(native.signature),
                              [body = native.body](const Arguments& arguments) {
                                  return engine::java::Result{true, body(arguments), {}};
                              });
    }
}

void withdraw() {
    for (const Native& native : kNatives) {
        engine::java::withdraw(javaside::kPlatform, native.name, javaside::signature(native.signature));
    }
}

}   // namespace platformnatives
