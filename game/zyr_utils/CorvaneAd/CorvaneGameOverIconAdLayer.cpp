#include "game/zyr_utils/CorvaneAd/CorvaneGameOverIconAdLayer.h"

#include "engine/controls/Button.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/CorvaneAdController.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <algorithm>

namespace zyrutils {

namespace {

constexpr size_t kMost = 4;
constexpr float kWidth = 150;

engine::Button* makeIcon(const engine::Json& ad) {
    auto* button = engine::Button::create(ad["name"].toText(), "Quicksand-Bold.ttf", 24);
    button->addTarget(
        button,
        [package = ad["packname"].toText()](engine::Ref*, uint32_t) {
            CorvanePlatform::getInstance()->showMarketForCorvane(package);
        },
        engine::Control::upInside);
    return button;
}

}   // namespace

bool CorvaneGameOverIconAdLayer::init() {
    if (!Layer::init()) return false;
    CorvaneAd* placement = CorvaneTableViewAdController::getInstance()->getAd();
    if (!placement) return true;
    const engine::Json::List ads = placement->getValidAds();
    const size_t count = std::min(ads.size(), kMost);
    for (size_t i = 0; i < count; ++i) {
        engine::Button* icon = makeIcon(ads[i]);
        icon->setPosition({(float(i) - float(count - 1) / 2) * kWidth, 0});
        add(icon);
    }
    return true;
}

}   // namespace zyrutils
