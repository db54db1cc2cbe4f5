#pragma once

#include "engine/math/Vec.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// What a story file says of one plot.
namespace base_story {

using Params = std::map<std::string, std::string>;

// The mount point that every plot reaches last.
inline constexpr std::string_view kPlotEnd = "plot结束";

// One animation of an entry in the table of template animations.
struct AnimChoice {
    std::string assetKey, animName;
    Params params;
};

// --- The camera ---

// The name of a rate in the camera's table; none for a move at an even pace.
using EaseOutRate = std::optional<std::string>;

struct CameraFocusData {
    float duration = 0;
    float zoomScale = 0;
    EaseOutRate easeOutRate;
};

struct CameraFollowData {
    std::string characterId;
    engine::Vec2 gridPos;   // where the way ends
    bool follow = true;     // false: the view moves only when the character leaves its middle
};

struct CameraToGridData {
    float duration = 0;
    engine::Vec2 gridPos;
    EaseOutRate easeOutRate;
};

struct CameraToObjectData {
    float duration = 0;
    std::string objectName;
    engine::Vec2 offset;
    EaseOutRate easeOutRate;
};

struct CameraShakeData {
    float duration = 0;
    std::string level;
};

// --- Bubbles ---

enum class SpeechBubbleType { none, words, emoji };
enum class SpeechBubbleStyle { none, dialog, imagine, noFrame };

struct SpeakInfo {
    SpeechBubbleType type = SpeechBubbleType::none;
    SpeechBubbleStyle style = SpeechBubbleStyle::none;
    std::string words;   // a text's key
    AnimChoice emoji;
};

struct SpeechBubbleData {
    std::string characterId;
    bool random = false;
    std::vector<float> intervalRange;   // the pause between two bubbles lies between the first and the last
    std::vector<SpeakInfo> speakInfos;
};

// --- Dialogues ---

enum class TalkerDirection { none, left, right };

struct CharacterInfo {
    std::string characterId;   // "": nobody stands here
    std::string emotion;
    bool highlight = false;
};

// One step: who is seen, and what one of them says.
struct DialogInfo {
    TalkerDirection talker = TalkerDirection::none;
    std::string talkerName;   // a character's id; "" for words without a name tag
    std::string words;        // a text's key
    std::vector<CharacterInfo> firstCharacters, secondCharacters;
    AnimChoice cg;   // the picture behind them
    bool keepCurrentCG = true;
};

struct DialogueData {
    std::vector<DialogInfo> dialogInfos;
};

// --- All else ---

struct CGData {
    AnimChoice anim;
};

struct BGMData {
    std::string eventName;
};

struct CharacterData {
    std::string characterId, eventName;
    Params params;
};

struct ObjectData {
    std::string objectName, eventName;
    Params params;
};

struct EventData {
    std::string eventName;
    Params params;
};

struct StorySpeedData {
    float speed = 1;
};

// A plot that this game doesn't understand. It is over when its turn comes, so that the story goes on.
struct UnknownData {
    std::string what;
};

using PlotCustomData =
    std::variant<UnknownData, CameraFocusData, CameraFollowData, CameraToGridData, CameraToObjectData, CameraShakeData,
                 CGData, BGMData, CharacterData, SpeechBubbleData, DialogueData, ObjectData, EventData, StorySpeedData>;

enum class PlotExecMode {
    maxTime,   // waits for all plots in front of it
    minTime,   // for the first of them
};

struct PlotConfig {
    // A plot in front of this one, and what is awaited of it.
    struct Front {
        std::string plotId;
        std::string mountPoint{kPlotEnd};
    };

    std::string plotId;
    float delay = 0;   // seconds from its turn to its start
    PlotExecMode execMode = PlotExecMode::maxTime;
    std::vector<Front> frontPlots;
    bool waitFinish = true;   // false: it counts as over once it has begun
    PlotCustomData customData;
};

}   // namespace base_story
