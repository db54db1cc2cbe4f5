#pragma once

#include "engine/base/Single.h"

#include <cstdint>

namespace ad {

// Counts the time that the player spends in the game, over all runs, and in each level.
class AdTimeCountUtils : public engine::Singleton<AdTimeCountUtils> {
public:
    AdTimeCountUtils();

    void onAppPause();
    void onAppResume();

    void setInGameTimeStart();
    void addInGameTimeTotal(int64_t seconds);
    int64_t getInGameTimeTotal();   // as last written down
    int64_t getInGameTimeTotalNow();

    void setLevelStartTime();
    void countLevelStartTime();     // a level is over; one of five seconds or less doesn't count
    int getLastLevelTime() const;   // 30 before the first one

    // Since banners are bought per level; 9999999 while they aren't.
    void setFacebookShowTime(bool on);
    int getFacebookShowTime();

private:
    int _levelStart = 0, _lastLevelTime = 0, _facebookShowStart = 0;
    int64_t _total = -1;   // -1: not read yet
    int64_t _clockStart;
    bool _isPaused = false, _isFacebookShow = false;
};

}   // namespace ad
