#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <array>
#include <map>
#include <string>
#include <utility>
#include <vector>

// An account of how a level was played, as one JSON text for the statistics server: after each move the cells that have
// changed, and the steps at which goals and moves reached a new low. Nobody drives it so far.
class CtlLevelRecord : public engine::Singleton<CtlLevelRecord> {
public:
    void init(int levelId);
    void recordLevel();   // counts a step; unless paused or stopped, looks at the board
    void pauseRecord() { _paused = true; }
    void resumeRecord() { _paused = false; }
    void stopRecord();

    // Both stop it. Empty before `init`.
    const std::string& getRecordText();
    std::string getEncryptedRecordInfo();

private:
    using GridStatus = std::array<int, 5>;   // cell index, codes of tile and piece, x and y of the piece

    // Numbers descriptions of three values, from 1 in the order in which they are first seen.
    class CodeTable {
    public:
        int codeOf(int first, int second, int third);
        engine::Json write(const std::array<const char*, 4>& names) const;   // of the code and the three

    private:
        std::map<std::string, std::array<int, 4>> _entries;
    };

    std::vector<GridStatus> takeSnapshot();
    void noteProgress();
    std::string stepKey() const { return std::to_string(_step) + "f"; }

    int _step = -1, _levelId = 0;
    bool _begun = false, _paused = false, _stopped = false;
    std::vector<GridStatus> _previous;
    std::vector<std::pair<std::string, std::string>> _changes;   // by step
    CodeTable _candyCodes, _tileCodes;
    std::map<int, std::map<std::string, int>> _goalProgress;
    std::map<int, int> _moveSteps;
    std::string _text;
};
