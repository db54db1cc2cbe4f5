#pragma once

#include <algorithm>
#include <map>
#include <vector>

// The slots of a layer, as all steps of a deal see them. Each holds a group (above 0) or one of the first two values.
namespace merge6 {

using Layer = std::map<int, std::vector<int>>;   // shelf index -> slots

inline constexpr int kFree = -1;   // goods may still come here
inline constexpr int kBlank = 0;   // stays empty

inline constexpr int kSettled = 4;   // in levelStackTilesLockMap: never swapped again

inline bool hasGoods(const std::vector<int>& slots) {
    return std::ranges::any_of(slots, [](int group) { return group > 0; });
}

}   // namespace merge6
