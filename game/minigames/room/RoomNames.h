#pragma once

#include <string_view>

// The names by which the scene files of the room story and the code call each other.
namespace ministory2 {

// The room itself.
namespace room {
inline constexpr char kFile[] = "剧情_误入小屋_剧情总控.zyream";

namespace notify {
inline constexpr std::string_view kTaskTapped = "任务开始";   // "x,y": where the stars fly to
inline constexpr std::string_view kTaskShown = "任务结束";    // "x,y"
inline constexpr std::string_view kTold = "剧情完成";
}   // namespace notify

namespace function {
inline constexpr char kStart[] = "剧情开始";
inline constexpr char kGoOnAtTask[] = "断点进入剧情";
inline constexpr char kUpdateBubble[] = "更新气泡状态";
inline constexpr char kShowTask[] = "任务动画开始";
inline constexpr char kStarsArrive[] = "播放星星动画";
}   // namespace function

inline constexpr char kTaskId[] = "任务id", kCost[] = "星星数量", kIsAffordable[] = "星星是否足够";
}   // namespace room

// The layer above it, which calls stars "pieces".
namespace tasks {
inline constexpr char kFile[] = "helpGirlR1Layer.zyream";

namespace notify {
inline constexpr std::string_view kTopNode = "设置最上层节点";
inline constexpr std::string_view kPieceLabel = "碎片label";
inline constexpr std::string_view kCoinsStart = "飞碎片起点";
inline constexpr std::string_view kCoinsEnd = "飞碎片终点";
inline constexpr std::string_view kQuickButton = "快速获得按钮";
inline constexpr std::string_view kFlyStars = "播放飞星星动画";   // "x1,y1,x2,y2,kind"
inline constexpr std::string_view kStarsArrived = "星星飞行到达";
inline constexpr std::string_view kPay = "做任务";
inline constexpr std::string_view kNextTask = "当前任务完成显示下一个任务";
inline constexpr std::string_view kRoomFinished = "弹房间结束页面";
inline constexpr std::string_view kCounterTapped = "碎片获取弹框";
inline constexpr std::string_view kPlayTapped = "点击游戏开始按钮";
// Of its pop-ups
inline constexpr std::string_view kCollectTapped = "点击了收集按钮";
inline constexpr std::string_view kContinueTapped = "点击继续";
}   // namespace notify

namespace function {
inline constexpr char kInit[] = "初始化面板";
inline constexpr char kShowPieces[] = "刷新货币数";
inline constexpr char kFlyStars[] = "播放飞星星动画";
inline constexpr char kStarsHaveFlown[] = "播放飞星星动画结束";
inline constexpr char kShowProgress[] = "任务完成走进度条";
inline constexpr char kCoinLanded[] = "播放碎片收集反馈";
}   // namespace function

namespace variable {
inline constexpr char kTaskTotal[] = "P-任务总数", kTaskId[] = "P-当前任务id", kTaskCost[] = "P-当前任务消耗";
inline constexpr char kPieces[] = "碎片";
inline constexpr char kCount[] = "个数", kTargetX[] = "目标x", kTargetY[] = "目标y";
inline constexpr char kStartX[] = "星星起点x", kStartY[] = "星星起点y";
}   // namespace variable

inline constexpr std::string_view kPieceKind = "拼图碎片";
inline constexpr char kPieceFlight[] = "误入小屋UI_星星飞行.zyream", kStarFlight[] = "IG_MapStarFly.zyream";
inline constexpr char kTooFewWindow[] = "误入小屋UI_星星不足", kTooFewFile[] = "误入小屋UI_星星不足界面.zyream";
inline constexpr char kFinishedWindow[] = "误入小屋UI_小屋完成界面", kFinishedFile[] = "误入小屋UI_小屋完成界面.zyream";

// The last two are followed by the size of the gain, 1 to 8.
inline constexpr char kCoinsAppearSound[] = "puzzleTessel_coinAppear_1";
inline constexpr char kCoinsFlySound[] = "puzzleTessel_starCollect_";
inline constexpr char kCoinsFile[] = "BuildingUI_starCollect";
}   // namespace tasks

}   // namespace ministory2
