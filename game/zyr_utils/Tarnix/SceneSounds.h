#pragma once

#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace zyrutils {

// The sound files that a scene's scripts ask for by name, each playing at most once, and only while its switch is on.
class SceneSounds {
public:
    static constexpr std::string_view kPlaySound = "播放音效";     // "file,volume,loop"; the numbers may be left out
    static constexpr std::string_view kPlayMusic = "播放音乐";     // likewise
    static constexpr std::string_view kSetVolume = "音效音量";     // "file,volume"
    static constexpr std::string_view kStop = "停止音效";          // "file"
    static constexpr std::string_view kFadeOut = "渐变停止音效";   // "file,seconds"

    // What "停止音效" takes for the file's name: levels cut at the first comma, stories don't.
    enum class StopBy { firstWord, wholeText };

    explicit SceneSounds(StopBy stopBy = StopBy::firstWord) : _stopBy(stopBy) {}
    SceneSounds(const SceneSounds&) = delete;
    SceneSounds& operator=(const SceneSounds&) = delete;
    ~SceneSounds();   // what fades away is silent then

    // False when the notification is about no sound.
    bool onNotification(const VorbelNotifyData& data);
    // For the end of the scene: what would never end by itself.
    void stopLoops();

private:
    struct Playing {
        int id = -1;
        bool loops = false;
    };

    void onPlay(const VorbelNotifyData& data);
    void onSetVolume(const VorbelNotifyData& data);
    void onStop(const VorbelNotifyData& data);
    void onFadeOut(const VorbelNotifyData& data);
    int forget(const std::string& file);   // answers the id that it had

    StopBy _stopBy;
    std::map<std::string, Playing> _playing;
    std::set<int> _fading;
};

}   // namespace zyrutils
