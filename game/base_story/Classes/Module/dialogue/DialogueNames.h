#pragma once

#include <string_view>

// The words that game code and the scripts of the dialogue's scene file agree on.
namespace base_story::dialogue {

inline constexpr const char* kSceneFile = "对话总.zyream";

// The scripts' functions.
namespace function {
inline constexpr const char* kSetCharacterIds = "设置人物ID";
inline constexpr const char* kPlayIn = "播放入场动画";
inline constexpr const char* kPlayOut = "播放退场动画";
inline constexpr const char* kCatchTopNode = "捕获人物顶层Zyream";
inline constexpr const char* kCatchUpNode = "捕获人物上层挂载节点";
inline constexpr const char* kCatchDownNode = "捕获人物下层挂载节点";
inline constexpr const char* kCatchCGNode = "捕获CG挂载节点";
inline constexpr const char* kSlotParameter = "索引";
}   // namespace function

namespace notify {
// Answers to the functions.
inline constexpr std::string_view kInFinished = "入场动画播放完成";
inline constexpr std::string_view kOutFinished = "退场动画播放完成";
inline constexpr std::string_view kTopNode = "人物顶层Zyream";
inline constexpr std::string_view kUpNode = "人物上层挂载节点";
inline constexpr std::string_view kDownNode = "人物下层挂载节点";
inline constexpr std::string_view kCGNode = "CG挂载节点";
// What has happened.
inline constexpr std::string_view kNextTapped = "点击下一步按钮";
inline constexpr std::string_view kSkipTapped = "点击跳过按钮";
inline constexpr std::string_view kFadeFinished = "人物显隐动画播放完成";
// Questions, answered in a variable.
inline constexpr std::string_view kAsksName = "获取人物名称";
inline constexpr std::string_view kAsksWords = "获取对话内容";
inline constexpr std::string_view kAsksDialogueUI = "获取对话UI动画参数";
inline constexpr std::string_view kAsksDialogueBox = "获取对话框动画参数";
inline constexpr std::string_view kAsksCharacterUI = "获取人物UI动画参数";
inline constexpr std::string_view kAsksMoves = "获取人物移动动画参数";
inline constexpr std::string_view kAsksScales = "获取人物缩放动画参数";
inline constexpr std::string_view kAsksFades = "获取人物显隐动画参数";
}   // namespace notify

namespace variable {
inline constexpr const char* kName = "P-人物名称";
inline constexpr const char* kWords = "P-对话内容";
inline constexpr const char* kState = "P-状态";
inline constexpr const char* kOperation = "P-操作";
inline constexpr const char* kMoves = "P人物移动参数";
inline constexpr const char* kScales = "P人物缩放参数";
inline constexpr const char* kFades = "P人物显隐参数";
}   // namespace variable

// Which animation to play.
namespace word {
// The dialogue as a whole.
inline constexpr const char* kOpens = "入场动画";
inline constexpr const char* kGoesOn = "待机动画";
inline constexpr const char* kCloses = "退场动画";
// The box with its name tag.
inline constexpr const char* kInLeft = "左侧入场";
inline constexpr const char* kInRight = "右侧入场";
inline constexpr const char* kInNameless = "无标签进入";
inline constexpr const char* kOutLeft = "左侧退场";
inline constexpr const char* kOutRight = "右侧退场";
inline constexpr const char* kOutNameless = "无标签退出";
// The size of one character, or of all.
inline constexpr const char* kLarge = "大";
inline constexpr const char* kSmall = "小";
inline constexpr const char* kGrows = "放大";
inline constexpr const char* kShrinks = "缩小";
// A character's move, and face.
inline constexpr const char* kComes = "入场";
inline constexpr const char* kGoes = "退场";
inline constexpr const char* kFaceStays = "待机";
inline constexpr const char* kFaceChanges = "切换";
}   // namespace word

}   // namespace base_story::dialogue
