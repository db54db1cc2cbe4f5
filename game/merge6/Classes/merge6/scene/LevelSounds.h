#pragma once

#include <map>
#include <set>
#include <string>

// The sounds that a level's scene files ask for by name, each playing at most once.
class LevelSounds {
public:
    LevelSounds() = default;
    LevelSounds(const LevelSounds&) = delete;
    LevelSounds& operator=(const LevelSounds&) = delete;
    ~LevelSounds();   // what fades away is silent then

    // False when the notification is about no sound. The parameter: "file,volume,loop", "file,volume" or
    // "file,seconds".
    bool onNotification(const std::string& name, const std::string& parameter);

private:
    void play(const std::string& name, bool loop, float volume);
    void fade(const std::string& name, float seconds);
    int forget(const std::string& name);   // answers the id that it had

    std::map<std::string, int> _ids;
    std::set<int> _fading;
};
