#pragma once

#include "engine/events/Event.h"

// What shelves tell their board.
namespace merge6 {

inline constexpr engine::Event<> kKeyDisarmed{"merge6_container_to_board_remove_tilekey"};
inline constexpr engine::Event<> kComboCleared{"merge6_container_to_board_remove_combocount"};
inline constexpr engine::Event<> kGoalProgressed{"merge6_removetiles_foradmini_flyinganim_event"};

}   // namespace merge6
