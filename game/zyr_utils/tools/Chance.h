#pragma once

#include <vector>

namespace zyrutils {

// Both ends belong to the range.
int randomInt(int min, int max);

// An index, the likelier the greater its weight. 0 when there is nothing to choose.
int randomIndexByRatio(const std::vector<int>& weights);

}   // namespace zyrutils
