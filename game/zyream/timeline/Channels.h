#pragma once

#include "engine/actions/Action.h"
#include "engine/events/Event.h"
#include "game/zyream/reader/Sequences.h"

#include <string_view>

// What a sequence does besides moving nodes: it calls functions and makes sounds, each at its time.
namespace zyream {

namespace notify {
// Followed by the function's name; right before a timeline calls it.
inline constexpr std::string_view kCallFunction = "__QxCallFuncSelector__";
// A keyframe that calls no function but names an event; the data is the name, a std::string.
inline constexpr engine::Event<std::string> kTimelineEvent{"ZYRAnimationManager_ActionForCallbackChannel_ZyrWiseEvent"};
}   // namespace notify

// Null when there is nothing to do. The functions are members of the file's root or of its owner; one that isn't found
// is left out, the others keep their times.
engine::FiniteAction* actionForCallbackChannel(const ZYRSequenceProperty* channel, engine::Node* root,
                                               engine::Ref* owner);
engine::FiniteAction* actionForSoundChannel(const ZYRSequenceProperty* channel);
engine::FiniteAction* actionForWiseChannel(const ZYRSequenceProperty* channel);

}   // namespace zyream
