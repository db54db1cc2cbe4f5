#pragma once

// The makers' remote event log. It has no server yet, so it writes nothing down and has nothing to send.
namespace zyrlog {

inline void onPause() {}
inline void onResume() {}

}   // namespace zyrlog
