#include "game/corvane_sdk/CorVaneClass/CorvaneAd/HouseAd.h"

#include "engine/text/Utf8.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

using engine::Json;

namespace {

constexpr size_t kLongestName = 32;   // characters

std::string shortened(const std::string& name) {
    if (engine::utf8::count(name) <= kLongestName) return name;
    return std::string(engine::utf8::first(name, kLongestName - 1)) + "…";
}

void report(NET_ACT act, const std::string& data) {
    CorvaneNet::getInstance()->sendHttp(act, data, {}, 3, 5);
}

}   // namespace

HouseAd::HouseAd(std::string placementId, const Json& data) :
    _placementId(std::move(placementId)), _package(data["packname"].toText()), _name(shortened(data["name"].toText())) {
}

void HouseAd::reportShow() const {
    report(NET_ACT_AD_SHOW, payload("show"));
}

void HouseAd::openStorePage() const {
    const std::string click = payload("click");
    report(NET_ACT_AD_CLICK, click);
    report(NET_ACT_AD_TRACK, "data=" + click);   // so that the other game's install is credited to this one
    CorvanePlatform::getInstance()->showMarketForCorvane(_package);
}

// Shows and clicks go to one address.
std::string HouseAd::payload(const char* event) const {
    const Json fields = Json::Object{{"event", event},
                                     {"adId", _placementId},
                                     {"adPackname", _package},
                                     {"deviceId", CorvaneFile::getInstance()->getDeviceId()},
                                     {"packname", CorvanePlatform::getInstance()->getPackageName()}};
    return CorvaneTool::getInstance()->encrypt(fields.write());
}
