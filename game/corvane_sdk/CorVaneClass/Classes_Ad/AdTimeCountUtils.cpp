/*
 * Keeps a running sum of seconds played over all runs, and measures levels and bought banners as
 * differences of that sum. The settings hold the finished stretches; the open one, since
 * `_clockStart`, is added on reading. A pause books the open stretch, and the resume after it
 * restarts the clock, which leaves the time away out.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTimeCountUtils.h"

#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"

namespace ad {

namespace {

constexpr std::string_view kTotal = "AdTimeCountUtils_InGameTimeTotal_savekey";

int64_t now() {
    return engine::clock().seconds();
}

}   // namespace

AdTimeCountUtils::AdTimeCountUtils() : _clockStart(now()) {}

void AdTimeCountUtils::onAppPause() {
    addInGameTimeTotal(now() - _clockStart);
    // Without this restart, the stretch just booked would be counted again by the next reading.
    _clockStart = now();
    _isPaused = true;
}

void AdTimeCountUtils::onAppResume() {
    // A resume with no pause before it must not touch the clock, or the open, unbooked stretch
    // would be lost.
    if (!_isPaused) return;
    _clockStart = now();
    _isPaused = false;
}

void AdTimeCountUtils::setInGameTimeStart() {
    _clockStart = now();
}

void AdTimeCountUtils::addInGameTimeTotal(int64_t seconds) {
    _total = getInGameTimeTotal() + seconds;
    engine::settings().setInt(kTotal, int(_total));
}

int64_t AdTimeCountUtils::getInGameTimeTotal() {
    // As long as nothing was ever stored, `_total` stays -1 and the result is 0.
    if (_total < 0) _total = engine::settings().getInt(kTotal, -1);
    return _total < 0 ? 0 : _total;
}

int64_t AdTimeCountUtils::getInGameTimeTotalNow() {
    // With 600 booked and the clock started 45 seconds ago, this gives 645.
    return getInGameTimeTotal() + now() - _clockStart;
}

void AdTimeCountUtils::setLevelStartTime() {
    _levelStart = int(getInGameTimeTotalNow());
}

void AdTimeCountUtils::countLevelStartTime() {
    const int seconds = int(getInGameTimeTotalNow()) - _levelStart;
    // A level from 600 to 640 stores 40; one from 600 to 605 keeps the previous length.
    if (seconds > 5) _lastLevelTime = seconds;
    if (seconds < 0) zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onFacebookBannerBid(_levelStart, seconds);
}

int AdTimeCountUtils::getLastLevelTime() const {
    return _lastLevelTime > 0 ? _lastLevelTime : 30;
}

void AdTimeCountUtils::setFacebookShowTime(bool on) {
    _facebookShowStart = on ? int(getInGameTimeTotalNow()) : 0;
    _isFacebookShow = on;
}

int AdTimeCountUtils::getFacebookShowTime() {
    return _isFacebookShow ? int(getInGameTimeTotalNow()) - _facebookShowStart : 9999999;
}

}   // namespace ad
