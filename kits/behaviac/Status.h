#pragma once

#include <vector>

namespace behaviac {

template <class T> using vector = std::vector<T>;

// How a tick of a tree, or a call that may take several ticks, stands.
enum EBTStatus : int { BT_INVALID, BT_SUCCESS, BT_FAILURE, BT_RUNNING };

}   // namespace behaviac
