#pragma once

#include "engine/base/Json.h"

#include <functional>
#include <string>

namespace ad::event {

class AdWorthEvent;

// Something that may hold for the player now; it is given the event that asks. A few kinds move worth when they hold.
using AWECondition = std::function<bool(const AdWorthEvent& event)>;

// The members of the object, tested in the order of their names until the answer is clear. A member is a kind of
// condition with its fields, or "and" or "or" with such an object. A kind that is unknown never holds.
//   {"timeInterval": {"key": 1, "value": 30, "relp": "GE"}, "or": {"countrys": {"include": ["US"]}, …}}
AWECondition allOf(const engine::Json& conditions);
AWECondition anyOf(const engine::Json& conditions);

}   // namespace ad::event
