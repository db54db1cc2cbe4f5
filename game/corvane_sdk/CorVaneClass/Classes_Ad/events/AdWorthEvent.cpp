#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEvent.h"

#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/Fields.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

using engine::Json;

namespace ad::event {

namespace {

constexpr std::string_view kSendingTimes[] = {"update",    "dayFirstLogin",   "gameStart",
                                              "interShow", "interShouldShow", "adShow"};

}   // namespace

std::unique_ptr<AdWorthEvent> AdWorthEvent::create(const Json& object, int id) {
    auto event = std::make_unique<AdWorthEvent>();
    return event->_init(object, id) ? std::move(event) : nullptr;
}

bool AdWorthEvent::_init(const Json& object, int id) {
    _eventId = id;
    _eventName = object["eventName"].toText();
    if (!_eventName.empty()) _sentCount = engine::settings().getInt(_eventName);
    if (object.has("init") && !allOf(object["init"])(*this)) return false;

    if (object.has("changed") && object.has("trigger")) {
        _trigger = allOf(object["trigger"]);
        _pendingChange = object["changed"];
        changeIfTriggered();
    }
    fillIn(object);
    if (_sendingTimes.empty()) _setSendingTime(object);
    _lastSendTime = CorvanePlatform::getInstance()->getIntForKey(getLastSendTimeStampKey(), 0);
    _minSendInterval = object["minContinuousSendingInterval"].toInt();
    return true;
}

// Only what the event lacks.
void AdWorthEvent::fillIn(const Json& rules) {
    if (!_conditions && rules.has("conditions")) _conditions = allOf(rules["conditions"]);
    if (!_sendPlatform && rules.has("sendPlatform")) _sendPlatform.emplace(rules["sendPlatform"]);
}

void AdWorthEvent::changeIfTriggered() {
    if (!_trigger || !_trigger(*this)) return;
    _trigger = nullptr;
    if (_pendingChange.has("conditions")) _conditions = nullptr;
    if (_pendingChange.has("sendPlatform")) _sendPlatform.reset();
    fillIn(_pendingChange);
    _setSendingTime(_pendingChange);
}

void AdWorthEvent::_setSendingTime(const Json& rules) {
    if (!rules.has("sendingTime")) {
        _sendingTimes.insert(AWESendingTime::update);
        return;
    }
    _sendingTimes.clear();
    for (const Json& name : rules["sendingTime"].toList()) {
        if (const auto time = named<AWESendingTime>(kSendingTimes, name.toText()))
            _sendingTimes.insert(*time);
        else
            complain(kEventsFile, "an unknown sending time is left out");
    }
}

bool AdWorthEvent::checkEventSend(bool ignoreInterval) {
    if (!ignoreInterval && engine::clock().seconds() - getLastSendTime() < _minSendInterval) return false;
    if (!_conditions || _isBeingChecked) return false;
    _isBeingChecked = true;
    const bool holds = _conditions(*this);
    _isBeingChecked = false;
    return holds;
}

void AdWorthEvent::sendMsgToPlatform(FacebookQueue& queue) {
    if (!_sendPlatform) return;
    _sendPlatform->sendMsgToPlatform(queue);
    if (!_eventName.empty()) engine::settings().setInt(_eventName, ++_sentCount);
    _lastSendTime = int(engine::clock().seconds());
    CorvanePlatform::getInstance()->setIntForKey(getLastSendTimeStampKey(), _lastSendTime);
    if (_pendingChange.size() > 0) changeIfTriggered();
}

int AdWorthEvent::getLastSendTime() const {
    return _lastSendTime <= engine::clock().seconds() ? _lastSendTime : 0;
}

std::string AdWorthEvent::getLastSendTimeStampKey() const {
    return "cv_awe_lastsendtime_" + std::to_string(_eventId);
}

}   // namespace ad::event
