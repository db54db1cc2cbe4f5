#pragma once

#include "engine/events/Events.h"
#include "game/match3/Classes/M3Types.h"

// What pieces and cell objects tell each other.
namespace m3::event {

inline constexpr engine::Event<LogicPos> kCandy11Drop{"EVENT_CANDY11_DROP"};   // a creature leaves the board from there
inline constexpr engine::Event<LogicPos, kFbBeatType> kCheckRemovePet{"EVENT_CHECK_REMOVE_PET"};   // a mask is gone

}   // namespace m3::event
