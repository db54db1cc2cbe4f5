#pragma once

#include <string_view>

// What the scene files of house ads are called, and what their scripts say and know.
namespace houseads {

inline constexpr char kScreenFile[] = "houseAd", kIconFile[] = "houseAdIcon";
inline constexpr char kOpen[] = "open";
inline constexpr char kNameVariable[] = "P-name";

namespace notify {
inline constexpr std::string_view kTapped = "houseAdTapped";
inline constexpr std::string_view kClosed = "houseAdClosed";
}   // namespace notify

}   // namespace houseads
