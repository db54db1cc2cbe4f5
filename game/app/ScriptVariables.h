#pragma once

#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

#include <string>
#include <string_view>

// What the scripts of all scenes know of the player. The app keeps them up to date.
namespace scriptvariables {

inline constexpr std::string_view kStars = "玩家星星数";
inline constexpr std::string_view kMaxLevel = "三消最大关卡";
inline constexpr std::string_view kMusicOn = "音乐是否打开";   // "1" or "0"
inline constexpr std::string_view kSoundOn = "音效是否打开";
inline constexpr std::string_view kIsEuropean = "欧盟国家";   // kYes or kNo

inline constexpr const char* kYes = "是";
inline constexpr const char* kNo = "否";

inline void set(std::string_view name, const std::string& value) {
    zyrutils::ZUVorbelLayer::setGlobalDataVar(std::string(name), value);
}
inline void set(std::string_view name, int value) {
    set(name, std::to_string(value));
}

}   // namespace scriptvariables
