#pragma once

#include <string>

namespace zyrutils {

// What the player wants to hear, for all modules: ask each time, and keep no copy. The switches themselves belong to
// the game's sound, and a module turns them through its delegate. Both are on until the sound has started.
bool isSoundOn();
bool isMusicOn();

// Play a sound file if its switch is on. They answer the audio's id, or its invalid one.
int playSound(const std::string& file, bool loop = false, float volume = 1);
int playMusic(const std::string& file, bool loop = true, float volume = 1);

}   // namespace zyrutils
