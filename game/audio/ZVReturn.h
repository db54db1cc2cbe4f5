#pragma once

#include <cstdint>
#include <string>

// What came of posting an event. Callers keep it to stop that sound later.
struct ZVReturn {
    bool ok = false;      // there is such an event
    int32_t status = 0;   // 0 nothing posted, 1 posted by force, 2 refused while it still plays, 3 posted
    uint32_t eventID = 0;
    uint32_t playingID = 0;    // 0: nothing plays
    std::string error, warn;   // lines of the log, where the operation says that it hands them over
};

// What the last operations had to tell, a line each. Only the newest lines are kept.
struct ZVLog {
    std::string error, warn;

    void addError(const std::string& line) { add(error, line); }
    void addWarning(const std::string& line) { add(warn, line); }
    void clear();
    void popTo(ZVReturn* result);   // hands all over

private:
    static void add(std::string& text, const std::string& line);
};
