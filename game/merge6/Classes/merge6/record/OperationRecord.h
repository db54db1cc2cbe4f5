#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <string>
#include <vector>

// One attempt at a level: how it was dealt, and what the player did, step by step. Reports take it as text, and such a
// text can be played again.
class OperationRecord : public engine::Singleton<OperationRecord> {
public:
    enum m6OperationType {
        kDrag = 1,
        kTimeRelive = 2,
        kStepRelive = 3,
        kExchange = 4,   // the generator swapped two hidden layers
        kAdButton = 5,
        kDragBack = 6,
        kRefreshRelive = 7,
        kAddShelf = 101,
        kAddTime = 102,
        kDeleteGroup = 103,
        kRefresh = 104,
        kMagicWand = 105,
    };

    void startLevelInitData();   // a new attempt: forgets everything

    void set(const std::string& key, engine::Json value) { _values[key] = std::move(value); }
    engine::Json get(const std::string& key) const;   // null when it isn't there

    void setOperationRecord(m6OperationType type, const std::vector<int>& ints);

    std::string getDataStringDump() const;
    // Takes the place of the present record; plain or packed text. Empty when it can't be read.
    void initScreenPlayjsonData(std::string text);

    // Plays the next operation on the running level; the step calls this again when it is done.
    void goToNextStep();
    int getStep() const { return _step; }   // -1 before the first
    void setStopped(bool stopped) { _stopped = stopped; }

private:
    void playNextStep();

    bool _stopped = false;
    bool _isStepping = false, _isNextWanted = false;
    int _step = -1;
    engine::Json::Object _values;
    engine::Json::List _operations;   // each [type, ints …]
};
