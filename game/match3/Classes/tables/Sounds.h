#pragma once

#include <array>

// The sounds of pieces that have several.
inline constexpr std::array AUDIO_CANDY_7_LIST{"Play_sound_candy7_die_1", "Play_sound_candy7_iceb",
                                               "Play_sound_candy7_die_2"};
inline constexpr std::array AUDIO_CANDY_11_LIST{
    "Play_sound_die_candy_11",      "Play_sound_die_candy_11_jump", "Play_sound_die_candy_11_up",
    "Play_sound_die_candy_11_loop", "Play_sound_die_candy_11_down", "Play_sound_candy_11_wow1",
    "Play_sound_candy_11_wow2",     "Play_sound_candy_11_wow3",     "Play_sound_candy_11_wow4",
    "Play_sound_candy_11_wow5",     "Play_sound_candy_11_wow6"};
inline constexpr std::array AUDIO_CANDY_16_LIST{"Play_sound_candy16", "Play_sound_candy16_open",
                                                "Play_sound_candy16_close"};
inline constexpr std::array AUDIO_CANDY_20_LIST{"Play_sound_candy20_fly", "Play_sound_candy20_move_up",
                                                "Play_sound_candy20_move_down", "Play_sound_candy20_die"};
inline constexpr std::array AUDIO_CANDY_23_LIST{"Play_sound_candy23_run1", "Play_sound_candy23_run2",
                                                "Play_sound_candy23_win", "Play_sound_candy24_die"};
inline constexpr std::array AUDIO_CANDY_29_LIST{"Play_sound_ccb_candy_29", "Play_sound_candy29_shouji"};
inline constexpr std::array AUDIO_TILE_PET_LIST{"Play_sound_die_tile_pet", "Play_candy_pet_fly"};
