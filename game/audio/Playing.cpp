#include "game/audio/Playing.h"

#include "game/audio/SoundRoad.h"
#include "game/audio/ZyrWise.h"
#include "kits/sound/SoundEngine.h"

#include <utility>

namespace zv {

// --- EventCache ---

bool EventCache::addPlayInfoOfEvent(uint32_t eventID, uint32_t playingID, ZVPlayInfo info) {
    _items[eventID].playing.try_emplace(playingID, std::move(info));
    return true;
}

bool EventCache::removePlayInfoOfEvent(uint32_t eventID, uint32_t playingID) {
    const auto found = _items.find(eventID);
    if (found == _items.end()) return false;
    found->second.playing.erase(playingID);
    if (found->second.playing.empty()) _items.erase(found);
    return true;
}

bool EventCache::excuteEndOfEventCallback(uint32_t eventID, uint32_t playingID) {
    const auto event = _items.find(eventID);
    if (event == _items.end()) return false;
    const auto sound = event->second.playing.find(playingID);
    if (sound == event->second.playing.end()) return false;
    // Taken out first: the callback may post, and may even end the facade.
    if (const auto onEnd = std::exchange(sound->second.onEnd, {})) onEnd();
    return true;
}

std::vector<uint32_t> EventCache::getPlayIDsByEvent(uint32_t eventID) const {
    std::vector<uint32_t> ids;
    const auto found = _items.find(eventID);
    if (found == _items.end()) return ids;
    for (const auto& [id, info] : found->second.playing) ids.push_back(id);
    return ids;
}

// --- EmitterCache ---

namespace {

void onEmitterEnd(uint32_t type, const sound::PostedEvent& event, void*) {
    if (type != AK_EndOfEvent) return;
    road::send([id = event.object](ZyrWise& wise) { wise.getEmitterCache().end(id); });
}

void forgetObject(uint64_t id) {
    AK::SoundEngine::RemoveListener(id, ZyrWise::kListener);
    AK::SoundEngine::UnregisterGameObj(id);
}

}   // namespace

uint64_t EmitterCache::idOf(const std::string& eventName, const engine::Node* node) {
    constexpr uint64_t kSpread = 0x9e3779b9;
    const uint64_t seed = std::hash<std::string>()(eventName) + kSpread;
    return seed ^ (std::hash<const void*>()(node) + kSpread + (seed << 6) + (seed >> 2));
}

void EmitterCache::post(const std::string& eventName, engine::Node* node, std::function<void()> onEnd) {
    const uint64_t id = idOf(eventName, node);
    if (!node || _items.contains(id)) return;   // it sounds already
    AK::SoundEngine::RegisterGameObj(id);
    AK::SoundEngine::AddListener(id, ZyrWise::kListener);
    _items[id] = {node, std::move(onEnd)};
    if (AK::SoundEngine::PostEvent(eventName, id, AK_EndOfEvent, onEmitterEnd, nullptr)) return;
    _items.erase(id);
    forgetObject(id);
}

void EmitterCache::end(uint64_t id) {
    const auto found = _items.find(id);
    if (found == _items.end()) return;
    const uint32_t before = road::state();
    if (const auto onEnd = std::exchange(found->second.onEnd, {})) onEnd();
    if (road::state() != before) return;
    _items.erase(id);
    forgetObject(id);
}

void EmitterCache::update() {
    for (const auto& [id, emitter] : _items) {
        engine::Vec3 position;
        AkTransform place;
        wise->EngineWorldPosToAkWorldPos(engine::Vec3(emitter.node->anchorInWorld()), position);
        wise->AkWorldPosToAkSoundPos(position, place);
        AK::SoundEngine::SetPosition(id, place);
    }
}

}   // namespace zv
