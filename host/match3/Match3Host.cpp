#include "host/match3/Match3Host.h"

#include "engine/base/Single.h"
#include "engine/controls/Button.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/text/Label.h"
#include "engine/textures/Textures.h"
#include "game/audio/ZyrWise.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneDelegate.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/start/Start.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

using namespace engine;
using match3::Match3GameSystem;

namespace match3host {

namespace {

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
    textures().addImageAsync("gameUI.webp");   // which the whole game has from its start on
    if (level > 0) setMaxLevel(level);

    _page = zyrutils::readTarnixLayer("match3Page.zyream");
    auto* next = _page ? _page->getMember<Button>("nextBtn") : nullptr;
    if (!next) return false;
    add(_page);
    next->addTarget(
        this, [this](Ref*, uint32_t) { openPopup(); }, Control::upInside);
    once("popup", 0, [this](float) { openPopup(); });
    return true;
}

void Match3Host::onEnter() {
    Scene::onEnter();
    show("level", getMaxLevel());
    show("stars", getPropNum(match3::kStarProp));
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

void Match3Host::show(const std::string& label, int number) {
    if (Label* found = _page->getLabel(label)) found->setString(std::to_string(number));
}

void Match3Host::openPopup() {
    Match3GameSystem::getInstance()->popLevelBoard(this, kPopupFromMap, {});
}

}   // namespace match3host
