#pragma once

#include <string_view>

namespace engine {

// The name of an event together with what it carries, so that who sends and who listens can't disagree:
//   inline constexpr Event<Vec2> kCandyDropped{"EVENT_CANDY11_DROP"};
template <class... Payload> struct Event { std::string_view name; };

// What the engine itself sends.
inline constexpr Event<> kAppEnterBackground{"appEnterBackground"};   // also before the program ends
inline constexpr Event<> kAfterDraw{"director_after_draw"};

}   // namespace engine
