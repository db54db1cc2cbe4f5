#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAd.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/corvane_sdk/CorVaneClass/Tool/net/CorvaneNet.h"

#include <algorithm>
#include <utility>

using engine::Json;

namespace {

// There is a game behind the ad, and the player doesn't have it yet.
bool isValid(const Json& ad) {
    const std::string& package = ad["packname"].toText();
    return !package.empty() && !CorvanePlatform::getInstance()->isInstalledApp(package);
}

}   // namespace

void CorvaneAd::requestList(const std::string& deviceId) {
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    const Json data = Json::Object{{"adId", _id},
                                   {"deviceId", deviceId},
                                   {"packname", platform->getPackageName()},
                                   {"orientation", platform->getScreenOrientation()},
                                   {"country", platform->getCountryCode()}};
    CorvaneNet::getInstance()->sendHttp(NET_ACT_AD_LIST, CorvaneTool::getInstance()->encrypt(data.write()),
                                        _life.guard([this](const std::string& reply) { takeReply(reply); }), 1, 5);
}

void CorvaneAd::takeReply(const std::string& reply) {
    const Json ads = Json::parse(reply)["data"];
    if (!ads.isList()) return;
    _ads = ads.toList();
    _isLoaded = true;
    CorvaneFile::getInstance()->setAdDataArrayString(_id, ads.write());
    // Who counts on the ad that was found gets one of the new list.
    if (std::exchange(_index, -1) >= 0) getValidAdResData();
}

const Json::List& CorvaneAd::ads() const {
    if (!_isLoaded) _ads = Json::parse(CorvaneFile::getInstance()->getAdDataArrayString(_id)).toList();
    _isLoaded = true;
    return _ads;
}

bool CorvaneAd::isHasAd() const {
    return std::ranges::any_of(ads(), isValid);
}

Json CorvaneAd::getValidAdResData() {
    const int count = int(ads().size());
    for (int i = 1; i <= count; ++i) {
        const int next = (_index + i) % count;
        if (!isValid(ads()[size_t(next)])) continue;
        _index = next;
        return ads()[size_t(next)];
    }
    return {};
}

Json CorvaneAd::getAdResData(int index) const {
    return index >= 0 && size_t(index) < ads().size() ? ads()[size_t(index)] : Json();
}

Json::List CorvaneAd::getValidAds() const {
    Json::List valid;
    std::ranges::copy_if(ads(), std::back_inserter(valid), isValid);
    return valid;
}
