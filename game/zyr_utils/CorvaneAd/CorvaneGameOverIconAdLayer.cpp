/*
 * Builds up to three tappable icons from the placement's valid ads when the layer is made, and
 * reports them as shown only when it enters the stage. The ads are kept between the two steps for
 * that report.
 */
#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"

#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/zyr_utils/CorvaneAd/HouseAdNames.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <algorithm>

namespace zyrutils {

namespace {

constexpr size_t kMost = 3;
constexpr float kWidth = 200;

engine::Node* makeIcon(const HouseAd& ad) {
    ZUVorbelLayer* icon = ZUVorbelLayer::createVorbelLayer(houseads::kIconFile);
    icon->setCoderDataVar(houseads::kNameVariable, ad.getName());
    // The answer holds its own copy of the ad, because the vector that the ad came from may move
    // its elements as it grows.
    icon->registerOnNotify(answering({{houseads::notify::kTapped, [ad](auto&) { ad.openStorePage(); }}}));
    icon->runBehaviacWhitFunName(houseads::kOpen);
    return icon;
}

}   // namespace

bool CorvaneGameOverIconAdLayer::init() {
    if (!Layer::init()) return false;
    CorvaneAd* placement = CorvaneTableViewAdController::getInstance()->getAd();
    if (!placement) return true;
    const engine::Json::List ads = placement->getValidAds();
    const size_t count = std::min(ads.size(), kMost);
    for (size_t i = 0; i < count; ++i) {
        engine::Node* icon = makeIcon(_ads.emplace_back(placement->getAdId(), ads[i]));
        // Centres the row on the layer: three icons stand at -200, 0 and 200, two at -100 and 100.
        icon->setPosition({(float(i) - float(count - 1) / 2) * kWidth, 0});
        add(icon);
    }
    return true;
}

void CorvaneGameOverIconAdLayer::onEnter() {
    Layer::onEnter();
    for (const HouseAd& ad : _ads) ad.reportShow();
}

}   // namespace zyrutils
