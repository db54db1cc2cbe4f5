#pragma once

#include <string_view>

// The texts by which the scene files over the home map know the code, and the other way round.

struct MapWindow {
    const char* name;
    const char* file;
};

// The buttons and counters.
namespace hud {
inline constexpr const char* kFile = "gameMapUI.zyream";
inline constexpr const char* kStarFlightFile = "taskBoard-starFly.zyream";
inline constexpr const char* kClickable = "P-可否点击";

namespace function {
inline constexpr const char* kInit = "初始化面板";
inline constexpr const char* kComeIn = "UI进入";
inline constexpr const char* kGoOut = "UI退出";
inline constexpr const char* kRefreshStars = "刷新星星数";
inline constexpr const char* kRefreshLevel = "刷新当前关卡";
inline constexpr const char* kRefreshSwitches = "显示开关";
}   // namespace function

namespace notify {
inline constexpr std::string_view kMiniGameNode = "设置miniGame节点";
inline constexpr std::string_view kTopNode = "设置最上层节点";
inline constexpr std::string_view kTopCenterNode = "设置最上层中心节点";
inline constexpr std::string_view kStarCounter = "设置星星世界坐标";
inline constexpr std::string_view kTasksTapped = "任务栏按钮点击";
inline constexpr std::string_view kMusicTapped = "音乐按钮点击了";
inline constexpr std::string_view kSoundTapped = "音效按钮点击了";
inline constexpr std::string_view kLikeTapped = "点赞按钮点击了";
inline constexpr std::string_view kStarsTapped = "星星提示按钮点击";
inline constexpr std::string_view kStartTapped = "开始游戏按钮点击了";
inline constexpr std::string_view kExitTapped = "退出游戏按钮点击了";
inline constexpr std::string_view kPrivacyTapped = "点击欧盟按钮";
}   // namespace notify
}   // namespace hud

// The small windows.
namespace mappopups {
inline constexpr MapWindow kNotEnoughStars{"星星不足页面", "popupLayer_noStarByTask.zyream"};
inline constexpr MapWindow kStarGuide{"星星引导页面", "popupLayer_guideStar.zyream"};
inline constexpr MapWindow kExitGame{"退出游戏页面", "popupLayer_exitGame.zyream"};
inline constexpr MapWindow kRate{"评星页面", "popupLayer_rate.zyream"};
inline constexpr MapWindow kPlayerName{"用户名编辑页面", "lyTaskPlayerName.zyream"};

inline constexpr const char* kClose = "关闭面板";

namespace variable {
inline constexpr const char* kDescription = "P-描述";
inline constexpr const char* kTitle = "P-标题多语言";
inline constexpr const char* kAboutLevels = "P-关卡多语言";
inline constexpr const char* kAboutTasks = "P-任务多语言";
inline constexpr const char* kAboutStars = "P-星星多语言";
inline constexpr const char* kGoOn = "P-继续多语言";
}   // namespace variable

namespace notify {
inline constexpr std::string_view kSetVariables = "初始化程序变量";
inline constexpr std::string_view kStartLevelTapped = "开始关卡按钮点击了";
inline constexpr std::string_view kConfirmTapped = "确认按钮点击了";
inline constexpr std::string_view kLikeTapped = "赞按钮点击了";
inline constexpr std::string_view kDislikeTapped = "踩按钮点击了";
inline constexpr std::string_view kSuggestName = "初始化随机名字";
inline constexpr std::string_view kNameEntered = "用户名编辑完成";
}   // namespace notify
}   // namespace mappopups

// The badge over an area that is on its way, and the page behind it.
namespace download {
inline constexpr std::string_view kAreas[] = {
    "r9车库",       "g3泳池区",      "r4游戏房",       "r5汗蒸房",       "r11珍宝馆",         "r13天文馆",
    "g4水上花园",   "r7二楼客厅",    "r6a二楼卧室",    "r6b二楼阳台",    "r14糖果工厂",       "r8私人放映厅",
    "户外左侧园区", "r12魔法图书馆", "g1户外右侧园区", "g5路边海边树林", "g4水上花园右侧区域"};
inline constexpr const char* kBadgeFileEnd = "下载提示.zyream";   // after the area's name
inline constexpr MapWindow kPage{"区域资源下载页面", "lyDownload.zyream"};

// Under which they listen to the downloads.
inline constexpr const char* kBadgeKey = "下载提示ui";
inline constexpr const char* kPageKey = "下载页面ui";

inline constexpr const char* kFloat = "播放动画";
inline constexpr const char* kRefresh = "刷新进度";
inline constexpr const char* kPercent = "P-进度值";
inline constexpr const char* kSpeed = "P-网速";
inline constexpr std::string_view kBadgeTapped = "打开资源下载提示页面";
}   // namespace download
