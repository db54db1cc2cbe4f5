#pragma once

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AWESendPlatform.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/conditions/AWECondition.h"

#include <memory>
#include <optional>
#include <set>
#include <string>

namespace ad::event {

// When events are looked at.
enum class AWESendingTime {
    update,   // every three seconds
    dayFirstLogin,
    gameStart,
    interShow,
    interShouldShow,
    adShow,
};

// One conversion event: at which moments it is looked at, what must hold then, and what is sent to whom. It goes out
// as often as that happens; "only once" is a condition like any other.
//
// An event may change its own rules when a "trigger" holds, which it tests when it is made and after each send.
class AdWorthEvent {
public:
    // Null when its "init" doesn't hold.
    static std::unique_ptr<AdWorthEvent> create(const engine::Json& object, int id);

    bool isSendAtThisTime(AWESendingTime time) const { return _sendingTimes.contains(time); }
    // An event that is asked while its own conditions are being tested doesn't hold.
    bool checkEventSend(bool ignoreInterval);
    void sendMsgToPlatform(FacebookQueue& queue);

    bool isEventHasBeenSent() const { return _sentCount > 0; }   // never, for one without a name
    int getLastSendTime() const;   // seconds since 1970; a time in the future, by a wrong clock, counts as none

private:
    bool _init(const engine::Json& object, int id);
    void fillIn(const engine::Json& rules);
    void changeIfTriggered();
    void _setSendingTime(const engine::Json& rules);
    std::string getLastSendTimeStampKey() const;

    int _eventId = 0;
    std::string _eventName;
    int _sentCount = 0, _lastSendTime = -1, _minSendInterval = 0;
    AWECondition _conditions;
    std::optional<AWESendPlatform> _sendPlatform;
    std::set<AWESendingTime> _sendingTimes;
    AWECondition _trigger;   // while the change waits
    engine::Json _pendingChange;
    bool _isBeingChecked = false;
};

}   // namespace ad::event
