#pragma once

#include "engine/events/Event.h"

// News for whoever listens, such as a screen that makes room for the people of a story.
namespace base_story::message {

inline constexpr engine::Event<> kEntered{"进入剧情"};   // before the first plot begins
inline constexpr engine::Event<> kLeft{"退出剧情"};      // however it ended, before the next story begins

}   // namespace base_story::message
