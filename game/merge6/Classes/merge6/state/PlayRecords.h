#pragma once

#include <map>
#include <string>

namespace merge6 {

// A level that the player keeps failing is dealt more kindly, step by step.
class Easing {
public:
    void noteFailure() { ++_failures; }
    void prepare(int level);                        // before each deal; another level begins without help
    int getFailures() const { return _failures; }   // since the last step
    int getSteps() const { return _steps; }

private:
    int _level = 0, _failures = 0, _steps = 0;
};

// How the player has done so far. The time needed for the first levels decides how hard the later ones are.
class PlayRecords {
public:
    // Combos and times stay between launches; easing doesn't.
    void loadPreSaveData();
    void saveLevelFinishRecord() const;

    // --- Combos: clears in quick succession. The best one of levels 2 to 5 is remembered ---
    void countClear() { ++_comboCount; }
    void endCombo() { _comboCount = 0; }
    int getComboCount() const { return _comboCount; }
    void setMaxComboForRecord(int level);     // the running one, if it is better
    void countMaxComboAndUpload(int level);   // the level is over
    int getMaxCombo(int level) const;

    // --- Seconds in levels. Reports hear of those in mini-games and story round 1 ---
    void countAllLevelTimeAndUpload(int level, int seconds);   // as reports name it: these levels are below 0
    // Of the story's levels 1 to 5; while a mini-game's level is open, very long. A story with fewer says little of the
    // player, so until the fifth one is played the home's first five count instead, if they took longer.
    int getAllLevelTimeCount() const;

    Easing easing;

private:
    int _comboCount = 0;
    std::map<std::string, int> _maxCombos;   // by level
    int _firstLevelsTime = 0;                // 1 to 5
    int _laterLevelsTime = 0;                // 10 to 25
    int _homeLevelsTime = 0;                 // the home's 1 to 5
    bool _hasPlayedWholeTale = false;
};

PlayRecords& playRecords();

}   // namespace merge6
