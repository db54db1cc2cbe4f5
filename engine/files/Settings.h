#pragma once

#include "engine/base/Value.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Small things to remember, by key; any thread. `set` only changes memory; every open store is written once a frame, so
// a killed process loses at most one frame, and all of that one. Texts may be large.
//
// The file is a log: each record has a length, a checksum, a kind, the key and the value. A torn tail is dropped; a log
// that is mostly stale is written anew. Damage costs only the records that it hit, and a copy is kept as NAME.damaged.
// A file of another kind becomes NAME.damaged itself. One that can't be read stays as it is, and the store is frozen.
class Settings {
public:
    explicit Settings(std::string path);   // "" keeps nothing
    ~Settings();                           // writes what is open

    Value get(std::string_view key) const;   // none when absent
    int getInt(std::string_view key, int otherwise = 0) const;
    int64_t getInt64(std::string_view key, int64_t otherwise = 0) const;
    float getFloat(std::string_view key, float otherwise = 0) const;
    double getDouble(std::string_view key, double otherwise = 0) const;
    bool getBool(std::string_view key, bool otherwise = false) const;
    std::string getText(std::string_view key, const std::string& otherwise = "") const;
    bool has(std::string_view key) const;
    std::vector<std::string> keysThatBegin(std::string_view start) const;   // sorted

    void set(std::string_view key, Value value);   // int, int64, float, double, bool or text; none removes
    void setInt(std::string_view key, int value) { set(key, value); }
    void setInt64(std::string_view key, int64_t value) { set(key, value); }
    void setFloat(std::string_view key, float value) { set(key, value); }
    void setDouble(std::string_view key, double value) { set(key, value); }
    void setBool(std::string_view key, bool value) { set(key, value); }
    void setText(std::string_view key, std::string value) { set(key, Value(std::move(value))); }
    void remove(std::string_view key);

    bool write();   // to the file; the Runner calls it for every open store. False: it is tried again next time
    void flush();   // the next write goes through to the disk; never at once, which would save half a frame

    // From now on nothing reaches the disk, and `write` answers false. For a run that couldn't read what the player
    // has.
    void freeze();
    bool isFrozen() const;

    static void writeAll();
    static void flushAll();   // and writes

private:
    struct State;
    std::unique_ptr<State> _state;
};

Settings& settings();

}   // namespace engine
