#pragma once

#include <string_view>

// The names by which the mini-games' scene files on the map and the code call each other.
namespace minigame {

// Icon and cell.
namespace countdown {
inline constexpr char kShow[] = "更新倒计时", kTime[] = "倒计时";
}

namespace icon {
inline constexpr char kFile[] = "plot_inButton_game.zyream";
inline constexpr char kPictureWithoutScene[] = "plot_sence0_icon.png";
inline constexpr char kIsPlayable[] = "有小游戏可玩";   // for all scripts: "1" or "0"
// Functions
inline constexpr char kUpdate[] = "更新图标";
inline constexpr char kShowState[] = "更新图标状态", kState[] = "状态";
inline constexpr char kCounting[] = "倒计时状态", kNotCounting[] = "非倒计时状态";
// Notifications
inline constexpr std::string_view kPictureWanted = "更新图标";   // @ the sprite
inline constexpr std::string_view kTapped = "打开面板";
}   // namespace icon

namespace board {
inline constexpr char kListFile[] = "plot_list.zyream", kOneSceneFile[] = "plot_list_ask.zyream";
// Functions
inline constexpr char kCreate[] = "创建面板", kReopen[] = "打开面板";
// Notifications
inline constexpr std::string_view kContentWanted = "创建面板";   // @ the node that takes it
inline constexpr std::string_view kClosed = "关闭面板";
}   // namespace board

namespace cell {
inline constexpr char kFile[] = "plot_game_category.zyream";
// Functions
inline constexpr char kUpdate[] = "更新页面", kState[] = "场景状态", kSceneId[] = "场景id";
inline constexpr char kMoreToCome[] = "未完待续", kCompleted[] = "已完成", kPlayable[] = "可玩";
inline constexpr char kUnlocking[] = "解锁中", kLocked[] = "锁住";
// Notifications
inline constexpr std::string_view kPictureWanted = "更新图片";                        // the scene's id; @ the sprite
inline constexpr std::string_view kButtonState = "改变按钮状态", kEnabled = "启用";   // @ the button
inline constexpr std::string_view kEnterTapped = "进入场景";
}   // namespace cell

}   // namespace minigame
