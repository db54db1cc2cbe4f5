#include "game/match3/Classes/tutorial/TriggerEvent.h"

#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/board/CtlGridMap.h"

#include <map>

namespace {

using Arrival = std::function<void()>;

class TriggerEventStartLevel : public TriggerEvent {
public:
    explicit TriggerEventStartLevel(Arrival onArrival) : TriggerEvent(m3::event::kStartLevel, std::move(onArrival)) {}
};

class TriggerEventGridStable : public TriggerEvent {
public:
    explicit TriggerEventGridStable(Arrival onArrival) : TriggerEvent(m3::event::kGridStable, std::move(onArrival)) {}
    bool checkStatus() const override { return CtlGridMap::getInstance()->getMapState(); }
};

template <class Kind> std::unique_ptr<TriggerEvent> make(Arrival onArrival) {
    return std::make_unique<Kind>(std::move(onArrival));
}

const std::map<std::string, std::unique_ptr<TriggerEvent> (*)(Arrival)> kClasses = {
    {"TriggerEventStartLevel", make<TriggerEventStartLevel>},
    {"TriggerEventGridStable", make<TriggerEventGridStable>},
};

}   // namespace

TriggerEvent::TriggerEvent(engine::Event<> awaited, std::function<void()> onArrival) {
    _listener = engine::events().listen(awaited, [this, onArrival = std::move(onArrival)] {
        _isTriggered = true;
        onArrival();
    });
}

TriggerEvent::~TriggerEvent() {
    engine::events().remove(_listener);
}

bool TriggerEventFactory::knows(const std::string& classType) {
    return kClasses.contains(classType);
}

std::unique_ptr<TriggerEvent> TriggerEventFactory::create(const std::string& classType,
                                                          std::function<void()> onArrival) {
    return knows(classType) ? kClasses.at(classType)(std::move(onArrival)) : nullptr;
}
