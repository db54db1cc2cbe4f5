#pragma once

#include <string_view>

// The names by which the level's scene files and the code call each other.
namespace merge6 {

// What the scene files tell the code.
namespace notify {
// The level
inline constexpr std::string_view kLoadGame = "游戏加载";   // @ the node that takes the board
inline constexpr std::string_view kRestart = "游戏重玩";
inline constexpr std::string_view kPause = "游戏暂停";
inline constexpr std::string_view kResume = "游戏继续";
inline constexpr std::string_view kMayLeave = "游戏可否离开";   // or begin anew; no answer means no
inline constexpr std::string_view kQuit = "游戏退出";
inline constexpr std::string_view kFail = "游戏失败";
inline constexpr std::string_view kCollectStar = "星星收集";
inline constexpr std::string_view kTimeRelive = "时间复活";
inline constexpr std::string_view kStepRelive = "步数复活";
inline constexpr std::string_view kRefreshRelive = "刷新复活";
inline constexpr std::string_view kTimeAdded = "时间增加成功";
inline constexpr std::string_view kUpdateLevelNumber = "更新关卡数";
inline constexpr std::string_view kQuitMiniGame = "小游戏退出";
inline constexpr std::string_view kTimeLabel = "获取时间标签";   // @ the label
inline constexpr std::string_view kPrivacyButton = "隐私政策按钮";
inline constexpr std::string_view kPrivacyDetailsTapped = "隐私政策详情按钮被点击";
// The rating panel
inline constexpr std::string_view kFeedbackTapped = "反馈按钮点击了";
inline constexpr std::string_view kSubmitTapped = "提交按钮点击了";
inline constexpr std::string_view kPanelClosed = "成功关闭面板";
// Items
inline constexpr std::string_view kBoxTapped = "箱子道具被点击了";
inline constexpr std::string_view kClockTapped = "时钟道具被点击了";
inline constexpr std::string_view kHammerTapped = "锤子道具被点击了";
inline constexpr std::string_view kRefreshTapped = "刷新道具被点击了";
inline constexpr std::string_view kWandTapped = "魔棒道具被点击了";
inline constexpr std::string_view kBoxVideoTapped = "箱子道具广告被点击了";
inline constexpr std::string_view kClockVideoTapped = "时钟道具广告被点击了";
inline constexpr std::string_view kHammerVideoTapped = "锤子道具广告被点击了";
inline constexpr std::string_view kRefreshVideoTapped = "刷新道具广告被点击了";
inline constexpr std::string_view kWandVideoTapped = "魔棒道具广告被点击了";
inline constexpr std::string_view kItemAnimationDone = "动画完成";   // @ the place of the effect
}   // namespace notify

// The functions of the scene files that the code runs.
namespace function {
// Entries, by the kind of level
inline constexpr std::string_view kEnterHome = "首页进入";
inline constexpr std::string_view kEnterMiniGame = "小游戏进入";
inline constexpr std::string_view kEnterStoryRound1 = "情景小游戏Round1进入游戏";
inline constexpr std::string_view kEnterStoryRound2 = "情景小游戏Round2进入";
// Ends
inline constexpr std::string_view kWon = "游戏结束_胜利";
inline constexpr std::string_view kLost = "游戏结束_失败";
inline constexpr std::string_view kMiniGameWon = "小游戏结束_胜利";
inline constexpr std::string_view kMiniGameLost = "小游戏结束_失败";
inline constexpr std::string_view kStoryWon = "情景小游戏结束_胜利";
inline constexpr std::string_view kStoryRound1Lost = "情景小游戏Round1失败";
inline constexpr std::string_view kOfferStepRelive = "弹窗_步数复活";
inline constexpr std::string_view kOfferTimeRelive = "弹窗_时间复活";
// Relives: notify::k…Relive followed by one of these
inline constexpr std::string_view kSuccess = "成功";
inline constexpr std::string_view kFailure = "失败";
inline constexpr std::string_view kNoVideo = "没有广告";
// The goal bar and the level's number
inline constexpr std::string_view kGoalBarGrows = "进度条增长动画";
inline constexpr std::string_view kGoalBarCollects = "进度条收集反馈";
inline constexpr std::string_view kGoalBarDone = "进度条完成反馈";
inline constexpr std::string_view kShowLevelNumber = "更新关卡数";
// Items
inline constexpr std::string_view kBoxState = "道具箱子状态";
inline constexpr std::string_view kClockState = "时钟道具状态";
inline constexpr std::string_view kHammerState = "锤子道具状态";
inline constexpr std::string_view kRefreshState = "刷新道具状态";
inline constexpr std::string_view kWandState = "魔棒道具状态";
inline constexpr std::string_view kItemAnimation = "道具可用动画";
inline constexpr std::string_view kItemNotUsable = "道具不可使用提示";
inline constexpr std::string_view kItemPanel = "道具弹窗";
inline constexpr std::string_view kItemNoVideo = "道具没有广告";
inline constexpr std::string_view kVideoState = "广告播放状态";
inline constexpr std::string_view kInitPanel = "初始化面板";
}   // namespace function

// The variables of those functions.
namespace variable {
inline constexpr std::string_view kGoalPicture = "目标图片";
inline constexpr std::string_view kCollected = "已收集数量";
inline constexpr std::string_view kGoal = "目标数量";
inline constexpr std::string_view kLevelNumber = "关卡数";
inline constexpr std::string_view kButtonUnlocked = "按钮解锁";
inline constexpr std::string_view kButtonUsable = "按钮可用";
inline constexpr std::string_view kItemCount = "道具数";
inline constexpr std::string_view kState = "状态值";
}   // namespace variable

// Scene files, and the timelines of those that lie over shelves and goods.
namespace scene {
inline constexpr std::string_view kLevel = "总控.zyream";
inline constexpr std::string_view kRating = "评分界面.zyream";
inline constexpr std::string_view kWin = "lyGameWin.zyream";
inline constexpr std::string_view kClear = "消除特效.zyream", kClearTimeline = "消除时特效";
inline constexpr std::string_view kCountdown = "倒计时盒子.zyream";
inline constexpr std::string_view kCountdownOpens = "倒计时开", kCountdownCloses = "倒计时关";
inline constexpr std::string_view kGlass = "玻璃消除.zyream";
inline constexpr std::string_view kGlass3Left = "3次解锁", kGlass2Left = "2次解锁", kGlass1Left = "1次解锁";
inline constexpr std::string_view kGlassBreaks = "玻璃破碎";
inline constexpr std::string_view kLock = "锁盒子.zyream", kLocked = "默认状态", kUnlocks = "解锁动画";
inline constexpr std::string_view kHammer = "道具_锤子特效.zyream", kHammerTimeline = "使用道具_锤子消除特效";
inline constexpr std::string_view kWand = "道具_魔棒特效_物件.zyream", kWandTimeline = "使用道具_魔棒换物特效";
inline constexpr std::string_view kStarFlight = "朝进度条飞星星效果.zyream", kStarFlightTimeline = "固定动画_飞星星";
inline constexpr std::string_view kGuide = "新手动画.zyream", kGuideStep1 = "教学1", kGuideStep2 = "教学2";
inline constexpr std::string_view kFocus = "元素目标聚焦粒子.zyream";
}   // namespace scene

}   // namespace merge6
