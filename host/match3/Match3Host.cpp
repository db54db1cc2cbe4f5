#include "host/match3/Match3Host.h"

#include "engine/base/Single.h"
#include "engine/controls/Button.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "game/audio/ZyrWise.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/start/Start.h"

using namespace engine;
using match3::Match3GameSystem;

namespace match3host {

namespace {

constexpr Color3 kInk{0x5B, 0x3A, 0x29};
constexpr char kFont[] = "Quicksand-Bold.ttf";
const std::string kKeys = "match3_host_", kLevelKey = kKeys + "level";

struct QuietUnderAds : CorvaneDelegate {
    void corvaneInterstitialAdCallback(std::string) override {}
    void corvaneInterstitialAdOpen() override { ZyrWise::getInstance()->applicationDidEnterBackground(); }
    void corvaneInterstitialAdClose() override { ZyrWise::getInstance()->applicationWillEnterForeground(); }
};

}   // namespace

Match3Host* Match3Host::create(int level) {
    return createRef<Match3Host>(level);
}

Match3Host::~Match3Host() {
    Match3GameSystem::getInstance()->setMatch3GameDelegate(nullptr);
}

bool Match3Host::init(int level) {
    if (!Scene::init()) return false;
    files().addSearchPath("Res_Sound", true);
    ZyrWise::getInstance();
    start::scenes();
    CorvaneSdk::getInstance()->init(Single<QuietUnderAds>::get(), 0, 0);
    Match3GameSystem::getInstance()->setMatch3GameDelegate(this);
    Match3GameSystem::preloadRes();
    if (level > 0) setMaxLevel(level);

    const Vec2 middle = getContentSize().toVec() / 2;
    if (Sprite* orchard = Sprite::fromName("m3_bg_0.png")) {
        orchard->setPosition(middle);
        add(orchard);
    }
    _told = Label::create("", kFont, 44);
    _told->setColor(kInk);
    _told->setPosition(middle + Vec2(0, 120));
    add(_told);

    Button* next = Button::create("Next level", kFont, 48);
    spriteFrames().addSheet("gameMapUI.plist");
    next->setBackgroundFrame(spriteFrames().find("btn_lawn.png"));
    next->setPreferredSize({360, 130});
    next->setPosition(middle);
    next->setName("nextBtn");
    next->addTarget(
        this, [this](Ref*, uint32_t) { openPopup(); }, Control::upInside);
    add(next);
    once("popup", 0, [this](float) { openPopup(); });
    return true;
}

void Match3Host::onEnter() {
    Scene::onEnter();
    _told->setString("Level " + std::to_string(getMaxLevel()) +
                     ", stars: " + std::to_string(getPropNum(match3::kStarProp)));
}

int Match3Host::getPropNum(const std::string& name) {
    return settings().getInt(kKeys + name);
}

void Match3Host::addPropNum(const std::string& name, const int& delta) {
    settings().setInt(kKeys + name, getPropNum(name) + delta);
}

int Match3Host::getMaxLevel() {
    return settings().getInt(kLevelKey, 1);
}

void Match3Host::setMaxLevel(const int& level) {
    settings().setInt(kLevelKey, level);
}

void Match3Host::openPopup() {
    Match3GameSystem::getInstance()->popLevelBoard(this, kPopupFromMap, {});
}

}   // namespace match3host
