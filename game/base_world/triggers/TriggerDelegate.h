#pragma once

#include <string>

namespace trigger {

// Hears each firing of the triggers that it was set for.
class TriggerDelegate {
public:
    virtual void onTriggered(const std::string& triggerName) = 0;

protected:
    ~TriggerDelegate() = default;
};

}   // namespace trigger
