#pragma once

#include <string_view>

// The texts by which the home's tables, trees and scene files know the code, and the other way round.
namespace building {

inline constexpr const char* kBuildingObjectType = "家装";
inline constexpr const char* kBuildingObjectDelegateName = "家装物件";

inline constexpr const char* kMainTask = "MAIN";   // the player begins it on the board
inline constexpr const char* kAutoTask = "AUTO";

// Events of a thing's state machine.
inline constexpr const char* kSelectLabels[] = {"SELECT1", "SELECT2", "SELECT3"};
inline constexpr const char* kChooseStyleEvent = "三选一";
inline constexpr const char* kStyleUnchangedEvent = "确认_未改变样式";
inline constexpr const char* kStyleChangedEvent = "确认_改变样式";

// What a thing's tree hears while its looks are on offer.
namespace interrupt {
inline constexpr const char* kEvent = "event_interrupt";
inline constexpr const char* kSelect = "select";
inline constexpr const char* kConfirm = "confirm";
inline constexpr const char* kCancel = "cancle";
inline constexpr const char* kMachineEventKey = "eventName";
}   // namespace interrupt

// The task board.
namespace board {
inline constexpr const char* kFile = "taskBoardLayer.zyream";
inline constexpr const char* kOpen = "初始化面板";
inline constexpr const char* kClose = "关闭面板";

inline constexpr const char* kClickable = "P-面板是否可点击";   // of its rows, too
inline constexpr const char* kAllDoneText = "P-完成描述";
inline constexpr const char* kAllDone = "今日任务已完成";
inline constexpr const char* kProgress = "P-当前天进度";
inline constexpr const char* kDay = "P-当前天描述";
inline constexpr const char* kIsDayOpen = "P-当前天未完成";   // also without a task that can be done now; "1" or "0"
inline constexpr const char* kHasRows = "P-有任务条";   // without any it says that the player may rest; "1" or "0"
inline constexpr const char* kOldProgress = "P-旧的-当前天进度";
inline constexpr const char* kOldDay = "P-旧的-当前天描述";

namespace notify {
inline constexpr std::string_view kCloses = "开始关闭面板";
inline constexpr std::string_view kClosed = "成功关闭面板";
inline constexpr std::string_view kRowHeight = "设置任务条高度";
inline constexpr std::string_view kRowSpacing = "设置任务条间距";
inline constexpr std::string_view kRowHolder = "创建任务条容器";
inline constexpr std::string_view kLoadOldRows = "加载旧的任务条";
inline constexpr std::string_view kSetClickable = "设置面板可点击";   // by its rows, too
inline constexpr std::string_view kTouchBlock = "设置屏蔽touch节点";
inline constexpr std::string_view kFillBar = "播放任务天进度条动画";
inline constexpr std::string_view kCountPercent = "播放进度条数字比分比动画";
inline constexpr std::string_view kPlayCompleted = "播放任务条的完成动画";
inline constexpr std::string_view kPlayNew = "播放新任务条的出现动画";
}   // namespace notify
}   // namespace board

// One task on the board.
namespace row {
inline constexpr const char* kFile = "taskBoardCell.zyream";
inline constexpr const char* kRest = "默认待机动画";
inline constexpr const char* kAppear = "新任务出现动画";
inline constexpr const char* kComplete = "完成任务动画";
inline constexpr const char* kCostHasArrived = "货币消耗动画播放完毕";

inline constexpr const char* kRunnable = "P-任务是否可执行";
inline constexpr const char* kTask = "P-任务名";
inline constexpr const char* kDescription = "P-任务描述";
inline constexpr const char* kSteps = "P-子任务数量";
inline constexpr const char* kStepsDone = "P-完成子任务数量";
inline constexpr const char* kCostType = "P-需要货币类型";
inline constexpr const char* kCost = "P-需要货币数量";
inline constexpr const char* kIcon = "P-任务图标";
inline constexpr const char* kIconSheet = "P-任务图标plist";

namespace notify {
inline constexpr std::string_view kRunTask = "做任务";
inline constexpr std::string_view kPlayCost = "播放任务消耗货币动画";
inline constexpr std::string_view kTooDear = "打开货币不足提示";
inline constexpr std::string_view kNotRunnable = "打开任务不可执行提示";
inline constexpr std::string_view kCompleted = "任务完成动画播放完毕";
}   // namespace notify
}   // namespace row

// The panel with a thing's three looks.
namespace looks {
inline constexpr const char* kWindow = "三选一面板";
inline constexpr const char* kFile = "objectStyleSelectLayer.zyream";
inline constexpr const char* kRefresh = "刷新面板UI";
inline constexpr const char* kWithGuide = "新手引导";
inline constexpr const char* kChosenIndex = "当前图标索引";
inline constexpr const char* kSetIcons = "设置图标";
inline constexpr const char* kIcon = "图标";   // with its number from 1, and for its sheet "plist" after that

namespace notify {
inline constexpr std::string_view kLookTapped = "点击选项";
inline constexpr std::string_view kConfirmTapped = "点击确认按钮";
inline constexpr std::string_view kCancelTapped = "点击取消按钮";
}   // namespace notify
}   // namespace looks

// The arrows round a finger that holds a thing.
namespace arrows {
inline constexpr const char* kFile = "IG_FixArrows.zyream";
inline constexpr const char* kTimeline = "in";
}   // namespace arrows

// The cards that tell of new tasks. Pairs: for the first card, and for the second.
namespace newtasks {
inline constexpr const char* kFile = "lyTaskNew.zyream";
inline constexpr const char* kLayOut = "刷新面板显示";
inline constexpr const char* kWithSecond = "显示任务面板2";
inline constexpr const char* kSetDescriptions = "刷新任务描述";
inline constexpr const char* kDescriptions[] = {"任务1描述", "任务2描述"};
inline constexpr const char* kSetIcons = "刷新任务图标显示";
inline constexpr const char* kIcons[] = {"任务图标1", "任务图标2"};

namespace notify {
inline constexpr std::string_view kSetIcon = "任务图标";
}
}   // namespace newtasks

// The panel for the player's name.
namespace naming {
inline constexpr const char* kWindow = "起名字面板";
inline constexpr const char* kFile = "playerNameLayer.zyream";
inline constexpr const char* kName = "P-玩家名字";

namespace notify {
inline constexpr std::string_view kPlaceField = "初始化";
}
}   // namespace naming

}   // namespace building
