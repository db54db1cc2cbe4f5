/*
 * Builds the launch screen from one sprite sheet: a background that covers the window, and a
 * groove, bar, indicator and logo on a node in its middle. init loads the sheet and places the
 * pictures, updateProgress moves bar and indicator together, and the destructor removes the sheet
 * and its texture.
 */
#include "game/app/launch/LaunchLoadingUI.h"

#include "engine/app/Services.h"
#include "engine/app/Stage.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kSheet = "appLaunchLy1.plist";
constexpr const char* kTexture = "appLaunchLy1.webp";

// From the middle of the window.
constexpr float kBarY = -450, kLogoY = 150;
// The indicator travels 246 + 220 = 466 units, so at 50 percent its x is -220 + 233 = 13.
constexpr float kIndicatorStart = -220, kIndicatorEnd = 246;

constexpr Vec2 kBackgroundScale{15, 20};

// A sheet that is missing costs the pictures, not the start.
Sprite* picture(const char* frame) {
    Sprite* sprite = Sprite::fromFrame(frame);
    // An empty sprite stands in, since init uses the result without a test.
    return sprite ? sprite : Sprite::create();
}

}   // namespace

LaunchLoadingUI* LaunchLoadingUI::create() {
    return createRef<LaunchLoadingUI>();
}

bool LaunchLoadingUI::init() {
    if (!Layer::init()) return false;
    spriteFrames().addSheet(kSheet);
    const Size window = stage().getVisibleSize();

    Sprite* background = picture("zyr1_bg.png");
    // The lower bound of 1 avoids a division by zero for an empty sprite. Each axis is scaled by
    // itself: a picture 64 wide in a window 1080 wide gets max(15, 16.875) = 16.875.
    const Size size = background->getContentSize();
    // Very long windows want more.
    background->setScale(std::max(kBackgroundScale.x, window.width / std::max(size.width, 1.f)),
                         std::max(kBackgroundScale.y, window.height / std::max(size.height, 1.f)));
    background->setPosition(window.toVec() / 2);
    add(background);

    Node* middle = Node::create();
    middle->setPosition(window.toVec() / 2);
    add(middle);

    Sprite* groove = picture("zyr1_jindu_di.png");
    groove->setPosition(0, kBarY);
    middle->add(groove);

    _bar = ProgressNode::create(picture("zyr1_jindu_di2.png"));
    _bar->setType(ProgressNode::bar);
    // With the change rate below, this lets the bar grow from its left edge, in width only.
    _bar->setMidpoint({0, 0.5f});
    _bar->setBarChangeRate({1, 0});
    _bar->setPosition(0, kBarY);
    middle->add(_bar);

    _indicator = picture("zyr1_jindu_di1.png");
    middle->add(_indicator);

    Sprite* logo = picture("zyr1_logo.png");
    logo->setPosition(0, kLogoY);
    middle->add(logo);

    // Gives the indicator its first position, and so has to follow the creation of both bar and
    // indicator.
    updateProgress(0);
    return true;
}

LaunchLoadingUI::~LaunchLoadingUI() {
    // At shutdown the services may be gone before this layer is.
    if (!services()) return;
    spriteFrames().removeSheet(kSheet);
    textures().remove(kTexture);
}

void LaunchLoadingUI::updateProgress(float percent) {
    _bar->setPercentage(percent);
    _indicator->setPosition(kIndicatorStart + (kIndicatorEnd - kIndicatorStart) * percent / 100, kBarY);
}
