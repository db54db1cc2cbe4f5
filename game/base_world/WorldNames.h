#pragma once

#include <string_view>

// The fixed texts that the home's tables, machines, trees and scenes match.
namespace bworld::names {

// The action of a state by which an object's blocks play, and its one parameter.
inline constexpr std::string_view kBlockAction = "block行为";
inline constexpr const char* kBehaviorParam = "行为名";

inline constexpr const char* kBaseTree = "base";          // among the trees of an object or a block
inline constexpr const char* kDefaultCells = "default";   // among a block's lists of display cells
inline constexpr const char* kCarpetLayer = "地毯层";     // what lies below everybody who walks

// Players of an experiment see the objects of their own group beside the default ones; map makers see all.
inline constexpr std::string_view kDefaultGroup = "默认分组";
inline constexpr std::string_view kMapMakersGroup = "联调地编";

// Kinds of resources.
inline constexpr std::string_view kSceneResource = "zyream";
inline constexpr std::string_view kSkeletonResource = "spine";

// By which a scripted picture tells that its function has played.
inline constexpr std::string_view kAnimationEnded = "动画播放完成";

// Gestures, as blocks and objects hear them.
inline constexpr const char* kTap = "single_click";
inline constexpr const char* kLongPress = "长按TOUCH";

// What an object's tree is told with an event.
inline constexpr const char* kActType = "actType";
inline constexpr const char* kTouchX = "touchLocationX";
inline constexpr const char* kTouchY = "touchLocationY";
inline constexpr const char* kTouchEvent = "touchEvent";

}   // namespace bworld::names
