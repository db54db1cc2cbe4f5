#pragma once

// The texts that the people's files and the stories' steps match.
namespace bworld {

namespace pose {
inline constexpr char kStanding[] = "站着";
inline constexpr char kSitting[] = "坐着";
inline constexpr char kWalking[] = "走着";
inline constexpr char kWalking2[] = "走着2";
inline constexpr char kRunning[] = "跑着";
inline constexpr char kRunning2[] = "跑着2";
inline constexpr char kFlying[] = "飞行";
}   // namespace pose

namespace action {
inline constexpr char kIdle[] = "空闲";
inline constexpr char kTidyClothes[] = "整理衣服";
}   // namespace action

namespace half {
inline constexpr char kUpper[] = "上半身";
inline constexpr char kLower[] = "下半身";
inline constexpr char kWhole[] = "全身";
}   // namespace half

namespace step {
// A character does these itself.
inline constexpr char kHide[] = "角色隐藏";
inline constexpr char kChangeSkin[] = "角色换皮";
inline constexpr char kExit[] = "退场";
inline constexpr char kStop[] = "停下";
// Events of its machines.
inline constexpr char kFlash[] = "闪现";
inline constexpr char kStand[] = "站";
inline constexpr char kSit[] = "坐";
inline constexpr char kWalk[] = "走";
inline constexpr char kActOnce[] = "一次性动作";
inline constexpr char kActInLoop[] = "循环动作";
}   // namespace step

namespace param {
inline constexpr char kTime[] = "time";
inline constexpr char kSkin[] = "皮肤";
inline constexpr char kOrientation[] = "方位";
inline constexpr char kCell[] = "坐标";
inline constexpr char kAction[] = "动作";
inline constexpr char kCross[] = "cross";
inline constexpr char kEightDirections[] = "八方向";
inline constexpr char kFourDirections[] = "四方向";
inline constexpr char kFlashWhenBlocked[] = "不可达时闪现";
}   // namespace param

}   // namespace bworld
