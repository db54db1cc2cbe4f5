#pragma once

#include "engine/events/Events.h"

class EffectNode;

// What the parts of match-3 tell each other.
namespace m3::event {

inline constexpr engine::Event<> kStartLevel{"EVENT_START_LEVEL"};    // the board is built, still behind the curtain
inline constexpr engine::Event<> kEnterGame{"EVENT_ENTER_GAME"};      // the curtain is up
inline constexpr engine::Event<> kTipOut{"EVENT_LYGAMETIP_OUT"};      // the pieces have come in
inline constexpr engine::Event<> kGridStable{"EVENT_GRID_STABLE"};    // in every frame in which the board rests
inline constexpr engine::Event<int> kStarReach{"EVENT_STAR_REACH"};   // 1 to 3
inline constexpr engine::Event<> kEnterMap{"EVENT_ENTER_MAP"};
inline constexpr engine::Event<> kLifeChange{"EVENT_LIFE_CHANGE"};
inline constexpr engine::Event<> kTutorialNextStep{"EVENT_TUTORIAL_NEXTSTEP"};
inline constexpr engine::Event<> kTutorialFinish{"EVENT_TUTORIAL_FINISH"};         // all steps go: the level has ended
inline constexpr engine::Event<EffectNode*> kEffectEnd{"EVENT_EFFECTNODE_EXIT"};   // the board is seen without it again

}   // namespace m3::event
