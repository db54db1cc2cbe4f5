/*
 * Fills the callback slots of the timeline and script ports with lambdas that pass sounds on to
 * the facade. They ask for the instance at each call and hold no pointer, so they still work after
 * `clearAndReset`, when the call starts a new facade. Timeline sounds must first pass `isDue`;
 * script sounds go straight through.
 */
#include "game/audio/ScenePorts.h"

#include "engine/base/Log.h"
#include "game/audio/ZyrWise.h"
#include "game/zyream/script/ScriptPort.h"
#include "game/zyream/timeline/SoundPort.h"

namespace zv {

namespace {

// A scene may play one timeline on many nodes at once.
bool isDue(const std::string& event) {
    // Asked for at 0, 40 and 120 ms, an event is due at 0 and at 120.
    constexpr int kMilliseconds = 100;
    return ZyrWise::getInstance()->isDue(event, kMilliseconds);
}

}   // namespace

void connectScenePorts() {
    zyream::SoundPort& timelines = zyream::SoundPort::plug();
    timelines.postEvent = [](const std::string& event, bool force) {
        if (!isDue(event)) return;
        ZyrWise::getInstance()->postEvent(event, force, {});
    };
    timelines.postEventByBnk = [](const std::string& bank, const std::string& event,
                                  const zyream::SoundPort::Parameters& parameters, bool force) {
        // The event name alone counts here, so equal names from two banks hold each other back.
        if (!isDue(event)) return;
        std::vector<ZVZyreamParam> params;
        // The timeline gives no range, so `min` and `max` keep their defaults of 0 and 100.
        for (const auto& [name, value] : parameters) params.push_back({name, value});
        const ZVReturn posted = ZyrWise::getInstance()->postEventByBnk(bank, event, params, force);
        if (!posted.ok) engine::log("No sound \"%s\" in \"%s\"", event.c_str(), bank.c_str());
    };
    timelines.isSFXEnable = [] { return ZyrWise::getInstance()->isSFXEnable(); };
    timelines.isBGMEnable = [] { return ZyrWise::getInstance()->isBGMEnable(); };
    zyream::ScriptPort::plug().postEventByBnk = [](const std::string& bank, const std::string& event) {
        const ZVReturn result = ZyrWise::getInstance()->postEventByBnk(bank, event, nullptr);
        return zyream::ScriptPort::Posted{result.error, result.warn};
    };
}

}   // namespace zv
