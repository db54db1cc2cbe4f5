// Posting events, and what works on them while they play.
#include "engine/files/Files.h"
#include "engine/time/Clock.h"
#include "game/audio/SoundRoad.h"
#include "game/audio/ZVTools.h"
#include "game/audio/ZyrWise.h"
#include "kits/sound/SoundEngine.h"

#include <utility>

using zv::ZVTools;

namespace {

// What `postEvent` reports in `status`: posted with force, refused because the event still plays,
// or posted without force.
enum Status { kForced = 1, kStillPlaying = 2, kPosted = 3 };

// Runs as the sound engine's callback, so it touches no cache itself but sends the work on as a
// message. The lambda takes a copy of `event`, because the reference need not last until the
// message is handled.
void onEventEnd(uint32_t type, const sound::PostedEvent& event, void*) {
    if (type != AK_EndOfEvent) return;
    zv::road::send([event](ZyrWise& wise) {
        // The callback lies in the cache entry, so it runs before the entry is removed. If it
        // changes the road's state, the removal is left out.
        const uint32_t before = zv::road::state();
        wise.getEventCache().excuteEndOfEventCallback(event.eventID, event.playingID);
        if (zv::road::state() == before) wise.getEventCache().removePlayInfoOfEvent(event.eventID, event.playingID);
    });
}

}   // namespace

// --- Events ---

ZVReturn ZyrWise::postEvent(const std::string& eventName, bool force, Callback onEnd) {
    const ZVEventInfo* event = findEvent(eventName);
    if (!event) {
        reportUnknown(eventName);
        return {};
    }
    // The bank comes before the post, since Wwise finds an event only in banks that it has loaded.
    _bankCache.cacheBank(event->bank);
    ZVReturn result = postEvent(event->id, kListener, force, std::move(onEnd));
    // `ok` says that the name was known, not that a sound began: an event refused as still playing
    // gets it, too. `status` and `playingID` tell the rest.
    result.ok = true;
    if (result.status == kForced) {
        _log.addWarning("Tip:" + eventName + "(Event)成功强制生效,但可能导致多个该事件叠加活动," +
                        std::to_string(event->id) + "(EventID)");
    } else if (result.status == kStillPlaying) {
        _log.addWarning("Tip:" + eventName + "(Event)未生效,因为事件参数`ForcePostEvent`不允许叠加");
    }
    return result;
}

void ZyrWise::reportUnknown(const std::string& eventName) {
    _log.addError("Error:" + eventName + "(Event)不存在,请检查你调用的是否应当是 setState()/setSwitch()");
}

// Without `force`, an event that the cache holds as playing is refused with status 2, nothing
// reaches the engine, and `onEnd` is let go. With `force`, a second instance starts beside the
// first.
ZVReturn ZyrWise::postEvent(uint32_t eventID, uint64_t gameObject, bool force, Callback onEnd) {
    ZVReturn result;
    if (!force && _eventCache.isPlaying(eventID)) {
        result.status = kStillPlaying;
        return result;
    }
    // The status follows from the flag alone: `kForced` doesn't mean that another instance was
    // playing, and either value stands even if the engine then refuses the event.
    result.status = force ? kForced : kPosted;
    result.eventID = eventID;
    // No cookie is needed, as `onEventEnd` finds the entry again by event ID and playing ID.
    result.playingID = AK::SoundEngine::PostEvent(eventID, gameObject, AK_EndOfEvent, onEventEnd, nullptr);
    // What was refused never ends, so it must not count as playing.
    if (result.playingID) _eventCache.addPlayInfoOfEvent(eventID, result.playingID, {std::move(onEnd)});
    return result;
}

// The bank's events can be posted by name afterwards.
bool ZyrWise::makeKnown(const std::string& bankPath) {
    if (!engine::files().exists(bankPath)) {
        _log.addError("Error : 找不到文件`" + bankPath + "`!");
        return false;
    }
    const std::string name = ZVTools::removeExtension(ZVTools::getLastPathComponent(bankPath));
    // Banks are told apart by the bare name, without the directory. One that is known isn't read
    // again.
    if (_banks.contains(name)) return true;
    // The path has to be added before the reading, because `readOneBank` asks for a bare file
    // name.
    addSearchPath(bankPath);
    auto bank = readOneBank(name);
    if (!bank) {
        _log.addError("Error : 解析失败`" + bankPath + "`!");
        return false;
    }
    _banks[name] = std::move(bank);
    return true;
}

// Always forces the event, so it may sound on top of itself.
ZVReturn ZyrWise::postEventByBnk(const std::string& bankPath, const std::string& eventName, Callback onEnd) {
    _log.clear();
    ZVReturn result;
    if (makeKnown(bankPath)) result = postEvent(eventName, true, std::move(onEnd));
    // Taking the messages over comes last, since the assignment from `postEvent` would overwrite
    // them in `result`.
    _log.popTo(&result);
    return result;
}

ZVReturn ZyrWise::postEventByBnk(const std::string& bankPath, const std::string& eventName,
                                 const std::vector<ZVZyreamParam>& params, bool force) {
    _log.clear();
    ZVReturn result;
    if (makeKnown(bankPath)) {
        result = postEvent(eventName, force, {});
        // Parameters follow the post because `setParameterByEvent` reaches instances through the
        // cache. If the event was refused as still playing, they change the instances that already
        // run.
        for (const ZVZyreamParam& param : params) setParameterByEvent(eventName, param.name, param.value);
    }
    _log.popTo(&result);
    return result;
}

// The result is true for an unknown name as well, which is ignored without a line in the log.
bool ZyrWise::post3DEvent(const std::string& eventName, engine::Node* node, Callback onEnd) {
    if (const ZVEventInfo* event = findEvent(eventName)) {
        _bankCache.cacheBank(event->bank);
        _emitterCache.post(eventName, node, std::move(onEnd));
    }
    return true;
}

// By the time that the player lives in: the processor's would hardly move on a fast machine, and most sounds stay away.
bool ZyrWise::isDue(const std::string& name, int milliseconds) {
    const double now = engine::clock().steadySeconds();
    // A new name gets the present time and is due at once; for a known one `try_emplace` leaves
    // the old time alone.
    const auto [entry, isNew] = _lastDue.try_emplace(name, now);
    // With 500 ms and a last time of 10.0 s, a call at 10.6 is due and moves the time to 10.6. A
    // refused call doesn't move it, so frequent asking puts nothing off.
    if (!isNew && now - entry->second + engine::kSlack < milliseconds / 1000.0) return false;
    entry->second = now;
    return true;
}

// --- Switches and states ---

bool ZyrWise::postEventBySwitch(const std::string& switchName, bool force, Callback onEnd) {
    std::string ownerEvent, group, last;
    if (switchName.empty() || !searchSwitch(switchName, ownerEvent, group, last)) return false;
    // The switch is set before the event starts, so that the event chooses its sound by the new
    // value. It stays set even when the post is refused, and the result is still true.
    setSwitch(group, switchName, kListener);
    postEvent(ownerEvent, force, std::move(onEnd));
    return true;
}

bool ZyrWise::setSwitch(const std::string& switchName, bool force) {
    return postEventBySwitch(switchName, force, {});
}

bool ZyrWise::setSwitchBySerialNum(const std::string& prefix, long number) {
    // A prefix "Step" and the number 3 ask for the switch "Step3", always with force.
    return setSwitch(prefix + std::to_string(number), true);
}

bool ZyrWise::setSwitch(const std::string& group, const std::string& switchName, uint64_t gameObject) {
    AK::SoundEngine::SetSwitch(group, switchName, gameObject);
    return true;
}

bool ZyrWise::postEventByState(const std::string& stateName, bool force, Callback onEnd) {
    if (stateName.empty()) return false;
    std::string ownerEvent, group, bank, last;
    if (!searchState(stateName, ownerEvent, group, bank, last)) {
        reportUnknown("");
        return false;
    }
    // This is the bank that holds the state. `postEvent` caches the owner event's bank itself,
    // which may be another one.
    _bankCache.cacheBank(bank);
    // As with switches, the value has to be in place before the owner event starts. A state holds
    // for the whole engine, not for one game object.
    setState(group, stateName);
    postEvent(ownerEvent, force, std::move(onEnd));
    return true;
}

bool ZyrWise::setState(const std::string& stateName, bool force) {
    return postEventByState(stateName, force, {});
}

bool ZyrWise::setState(const std::string& group, const std::string& stateName) {
    AK::SoundEngine::SetState(group, stateName);
    return true;
}

// --- Parameters ---

ZVReturn ZyrWise::setParameter(const std::string& paramName, float value) {
    // The empty event name keeps the owner event from being posted, in spite of `postOwner`, so
    // the value is set on the listener and the result stays empty.
    return setParameter("", kNoInstance, paramName, value, true, false);
}

ZVReturn ZyrWise::setParameter(const std::string& eventName, uint32_t playingID, const std::string& paramName,
                               float value, bool postOwner, bool force) {
    ZVReturn result;
    if (paramName.empty()) return result;
    std::string ownerEvent;
    // `eventName` merely has to be non-empty here; what gets posted is the first owner of the
    // parameter.
    if (postOwner && !eventName.empty() && searchParameter(paramName, ownerEvent))
        result = postEvent(ownerEvent, force, {});
    // Without an instance the value goes to the listener object, otherwise to that one playing ID.
    // The 0 is the length of the change, so the value jumps.
    if (playingID == kNoInstance) {
        AK::SoundEngine::SetRTPCValue(paramName, value, kListener, 0, AkCurveInterpolation::linear, false);
    } else {
        AK::SoundEngine::SetRTPCValueByPlayingID(paramName, value, playingID, 0, AkCurveInterpolation::linear, false);
    }
    return result;
}

ZVReturn ZyrWise::setParameterByEvent(const std::string& eventName, const std::string& paramName, float value) {
    ZVReturn result;
    const ZVEventInfo* event = findEvent(eventName);
    if (!event) {
        _log.addError("Error:" + eventName + "(Event)不存在");
        return result;
    }
    // The result is that of the last instance, and empty when none plays. The parameter's owner
    // event may be posted on the way, but unforced, so it doesn't pile up while it plays.
    for (const uint32_t id : _eventCache.getPlayIDsByEvent(event->id))
        if (id != kNoInstance) result = setParameter(eventName, id, paramName, value, true, false);
    return result;
}

// --- Stopping. What is stopped leaves the cache when its end is reported ---

void ZyrWise::stop(const std::string& eventName) {
    // Stops the instances that the cache knows, at once and without a fade. An unknown name is
    // ignored.
    const ZVEventInfo* event = findEvent(eventName);
    if (!event) return;
    for (const uint32_t id : _eventCache.getPlayIDsByEvent(event->id))
        if (id != kNoInstance) AK::SoundEngine::StopPlayingID(id, 0, AkCurveInterpolation::linear);
}

void ZyrWise::stop(const ZVReturn& posted, int fadeMs, ZVCurveType curve) {
    // The curve is converted by its number, so the values of `ZVCurveType` must match those of
    // `AkCurveInterpolation`.
    AK::SoundEngine::StopPlayingID(posted.playingID, fadeMs, AkCurveInterpolation(curve));
}

void ZyrWise::stopAllEvent() {
    // Reaches what was posted on the listener; events posted with another game object play on.
    AK::SoundEngine::StopAll(kListener);
}
