#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace bworld {

// How a request takes the place of what plays. Of several in one frame the highest counts.
enum class SwitchMode { afterCurrent = 1, withTransitions = 2, cut = 3 };

// What a figure is to show.
struct _animParam {
    std::string pose;     // of the legs
    std::string action;   // of the upper body
    std::string orientation;
    SwitchMode switchMode = SwitchMode::withTransitions;
    bool loop = false;
    bool turnOut = false;   // when it turns, the old pose's exit plays to the new side
};

// The halves that a requester wants to hear of.
enum class CareAboutWhat { body = 1, legs = 2, both = 3 };

using AnimCallback = std::function<void(int requestId)>;

// Calls that are due. They wait here until the player has finished its own work, so each may ask anything of it.
using DueCalls = std::vector<std::function<void()>>;

// What a requester is told of one half: that its animation has begun, and that it has ended.
//
// The waiting request and the queued steps share it, and the end is told when the last of them lets it go. So whatever
// becomes of a request, played, cut, replaced or refused, both callbacks run exactly once and in their order.
class cb4Anim {
public:
    cb4Anim() = default;   // nobody listens
    cb4Anim(DueCalls& due, AnimCallback onBegin, AnimCallback onEnd, int id);

    explicit operator bool() const { return _shared != nullptr; }
    void begin() const;

private:
    struct Shared;
    std::shared_ptr<Shared> _shared;
};

}   // namespace bworld
