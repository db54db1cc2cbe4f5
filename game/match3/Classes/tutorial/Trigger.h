#pragma once

#include "game/match3/Classes/tutorial/TriggerEvent.h"
#include "game/match3/Classes/tutorial/TriggerTables.h"

#include <memory>
#include <vector>

inline constexpr char kMiniGameLevelKey[] = "MINIGAME_LEVEL";   // in the settings: the last one that was opened

// Compares a value of the game with one of the table.
class TriggerCondition {
public:
    explicit TriggerCondition(const s_trigger_condition_config& config);

    bool checkStatus() const;
    static bool compareValue(const std::string& how, int actual, int configured);   // false for an unknown sign

private:
    bool checkNumberCompare() const;

    s_trigger_condition_config _config;
    int _number;   // its value as one
};

// A row of the trigger table, alive. When all its events have come and all its conditions hold, it fires: it asks the
// manager for a turn, and rests until that has been decided. A cyclic one that was put to rest wakes when it is no
// longer due.
class Trigger {
public:
    explicit Trigger(s_trigger_config config);
    Trigger(const Trigger&) = delete;

    const s_trigger_config& getConfig() const { return _config; }

    void onUpdate();
    void updateStatus(bool active);   // active again, it has forgotten its events
    void excuteAction() const;
    void release();   // the manager lets it go
    void pause() { _isPause = true; }
    void resume() { _isPause = false; }

private:
    bool checkEvent() const;
    bool checkCondition() const;

    s_trigger_config _config;
    std::vector<std::unique_ptr<TriggerEvent>> _events;
    std::vector<TriggerCondition> _conditions;
    bool _isActive = true, _isPause = false;
};
