#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "engine/java/Java.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/retention/CorvaneRetained.h"
#include "kits/java/Names.h"

using engine::Json;
using engine::Value;

namespace adsource {

namespace {

constexpr std::string_view kSaved = "adsource_current";

Source load() {
    const Json saved = Json::parse(engine::settings().getText(kSaved));
    return {saved["channel"].toText(), saved["from"].toText(),   saved["creative"].toText(),
            saved["country"].toText(), saved["price"].toFloat(), saved["priority"].toInt()};
}

void save(const Source& source) {
    const Json all = Json::Object{
        {"channel", source.channel}, {"from", source.subChannelFrom}, {"creative", source.subChannelCreative},
        {"country", source.country}, {"price", double(source.price)}, {"priority", source.priority}};
    engine::settings().setText(kSaved, all.write());
}

}   // namespace

AdSourceUtils::AdSourceUtils() : _source(load()) {
    engine::java::provide(
        javaside::kPlatform, javaside::native::kSourceFound, javaside::signature("(SSSSFI)V"),
        [this](const std::vector<Value>& a) {
            onSourceGot({a[0].toText(), a[1].toText(), a[2].toText(), a[3].toText(), a[4].toFloat(), a[5].toInt()});
            return engine::java::Result{true, {}, {}};
        });
}

AdSourceUtils::~AdSourceUtils() {
    engine::java::withdraw(javaside::kPlatform, javaside::native::kSourceFound, javaside::signature("(SSSSFI)V"));
}

void AdSourceUtils::requestAllSource() {
    const int firstVersion = CorvaneFile::getInstance()->getFirstVersionCode();
    if (firstVersion < CorvaneAppConfig::getInstance()->getAdSourceStartAppVersion()) return;
    engine::java::call(javaside::kPlatform, "requestInstallSource", "()V");
}

void AdSourceUtils::onSourceGot(const Source& source) {
    if (source.priority <= _source.priority) return;
    _source = source;
    save(_source);
    CorvaneRetained::getInstance()->resetSendDay();
    CorvaneRetained::getInstance()->handSendRequest();
    ad::AdWorthLogSender::getInstance()->onAdSourceGot(_source);
    ad::AdWorthUtils::getInstance()->refreshOnCountryChanged();
}

}   // namespace adsource
