#pragma once

#include "engine/base/RefPtr.h"
#include "engine/events/Events.h"

#include <functional>
#include <memory>
#include <string>

// Something that a trigger waits for. When it comes, the trigger looks at once whether it is due.
class TriggerEvent {
public:
    TriggerEvent(engine::Event<> awaited, std::function<void()> onArrival);
    TriggerEvent(const TriggerEvent&) = delete;
    virtual ~TriggerEvent();

    virtual bool checkStatus() const { return _isTriggered; }
    void resetTriggle() { _isTriggered = false; }

private:
    engine::RefPtr<engine::Listener> _listener;
    bool _isTriggered = false;
};

// Makes them by the names that the tables use: "TriggerEventStartLevel" holds from the start of a level until it is
// reset, "TriggerEventGridStable" whenever the board rests.
struct TriggerEventFactory {
    static bool knows(const std::string& classType);
    static std::unique_ptr<TriggerEvent> create(const std::string& classType,
                                                std::function<void()> onArrival);   // null for another
};
