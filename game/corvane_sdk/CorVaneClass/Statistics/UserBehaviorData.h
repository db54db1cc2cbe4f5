/*
 * Holds in memory what the game notes during a level, until a report is sent. The level's values
 * are replaced by each setter, shot texts pile up per play of a level, and the shot's values are
 * put back by their own resets. Nothing is cleared by itself between shots or levels, so the
 * caller has to reset and set in time.
 */
#pragma once

#include "engine/base/Single.h"
#include "engine/math/Vec.h"

#include <map>
#include <string>

// Reports on how the player plays, down to single shots of a shooting level. Nothing goes out unless the SDK's switch
// for it is on.
class UserBehaviorData : public engine::Singleton<UserBehaviorData> {
public:
    void sendUserInfo();
    void sendGameOutInfo(bool isLaunch);
    void sendPlayLevelInfo();

    // --- The current level ---
    void setCurLevelStar(int stars) { _stars = stars; }
    void setCurGameState(int state) { _gameState = state; }
    void setCurPlayLevelTimeSec(int seconds) { _playSeconds = seconds; }
    // Appends without a separator, so the text must bring its own. The third play of level 12 has
    // the key 12 + 3 * 10000 = 30012; keys stay distinct as long as levels are below 10000.
    void addLevelInfoForShootStep(int level, int plays, const std::string& text) {
        _shots[level + plays * 10000] += text;
    }

    // --- The current shot ---
    void resetCurShootStepNum() { _shootStep = 0; }
    void addCurShootStepNum() { ++_shootStep; }
    int getCurShootStepNum() const { return _shootStep; }

    // Puts back the corners that a new object starts with.
    void resetCurAreaVer2() {
        _areaMin = {10000, 10000};
        _areaMax = {};
    }
    engine::Vec2 getCurAreaMinVec2() const { return _areaMin; }
    engine::Vec2 getCurAreaMaxVec2() const { return _areaMax; }

    void resetCurMoveTimeMsecString() { _moveTimes.clear(); }
    const std::string& getCurMoveTimeMsecString() const { return _moveTimes; }

    void resetCurClickSwapNum() { _clickSwaps = 0; }
    int getCurClickSwapNum() const { return _clickSwaps; }
    void resetCurShootCollisionNum() { _collisions = 0; }
    int getCurShootCollisionNum() const { return _collisions; }
    void resetCurShootExplodeNum() { _explosions = 0; }
    int getCurShootExplodeNum() const { return _explosions; }
    void resetCurShootDropNum() { _drops = 0; }
    int getCurShootDropNum() const { return _drops; }
    void resetCurContinueShootNum() { _continued = 0; }
    int getCurContinueShootNum() const { return _continued; }
    void resetCurShootScoreNum() { _score = 0; }

private:
    int _stars = 0, _gameState = 0, _playSeconds = 0;
    int _shootStep = 0, _clickSwaps = 0, _collisions = 0, _explosions = 0, _drops = 0, _continued = 0, _score = 0;
    engine::Vec2 _areaMin{10000, 10000}, _areaMax;
    std::string _moveTimes;
    // Entries stay after they are sent, for as long as the object lives.
    std::map<int, std::string> _shots;   // by level + plays × 10000
};
