#include "kits/sound/SoundEngine.h"

#include "engine/base/Single.h"
#include "kits/sound/NameHash.h"
#include "kits/sound/Player.h"

#include <utility>

namespace AK {

namespace {

using engine::Single;
using sound::Player;

AKRESULT result(bool ok) {
    return ok ? AKRESULT::success : AKRESULT::failure;
}

Player* player() {
    return Single<Player>::peek();
}

bool hasMemory = false;
std::weak_ptr<StreamManager> streams;

}   // namespace

// --- The parts below ---

void MemoryMgr::GetDefaultSettings(AkMemSettings& settings) {
    settings = {};
}

AKRESULT MemoryMgr::Init(const AkMemSettings&) {
    return result(!std::exchange(hasMemory, true));
}

bool MemoryMgr::IsInitialized() {
    return hasMemory;
}

void MemoryMgr::Term() {
    hasMemory = false;
}

void StreamMgr::GetDefaultSettings(AkStreamMgrSettings& settings) {
    settings = {};
}

void StreamMgr::GetDefaultDeviceSettings(AkDeviceSettings& settings) {
    settings = {};
}

std::shared_ptr<StreamManager> StreamMgr::Create(const AkStreamMgrSettings&) {
    if (!hasMemory || !streams.expired()) return nullptr;
    const auto manager = std::make_shared<StreamManager>();
    streams = manager;
    return manager;
}

AKRESULT StreamMgr::SetCurrentLanguage(const std::string&) {
    return result(!streams.expired());   // our sounds speak no language
}

void MusicEngine::GetDefaultInitSettings(AkMusicSettings& settings) {
    settings = {};
}

AKRESULT MusicEngine::Init(const AkMusicSettings&) {
    return result(player());
}

void MusicEngine::Term() {}

AKRESULT SpatialAudio::Init(const AkSpatialAudioInitSettings&) {
    return result(player());
}

// --- The sound engine ---

namespace SoundEngine {

void GetDefaultInitSettings(AkInitSettings& settings) {
    settings = {};
}

void GetDefaultPlatformInitSettings(AkPlatformInitSettings& settings) {
    settings = {};
}

AKRESULT Init(const AkInitSettings&, const AkPlatformInitSettings&) {
    if (player() || streams.expired() || !CAkDefaultIOHookBlocking::current()) return AKRESULT::failure;
    Single<Player>::get();
    return AKRESULT::success;
}

bool IsInitialized() {
    return player();
}

void Term() {
    Single<Player>::end();
}

uint32_t GetIDFromString(const std::string& name) {
    return sound::nameHash(name);
}

uint64_t GetOutputID(uint32_t kind, uint32_t device) {
    return uint64_t(device) << 32 | kind;
}

AKRESULT RegisterGameObj(sound::Object object, const std::string&) {
    if (player()) player()->addObject(object);
    return result(player());
}

AKRESULT UnregisterGameObj(sound::Object object) {
    return result(player() && player()->removeObject(object));
}

AKRESULT SetDefaultListeners(const sound::Object* listeners, uint32_t count) {
    if (player()) player()->setDefaultListeners({listeners, listeners + count});
    return result(player());
}

AKRESULT AddListener(sound::Object emitter, sound::Object listener) {
    return result(player() && player()->addListener(emitter, listener));
}

AKRESULT RemoveListener(sound::Object emitter, sound::Object listener) {
    return result(player() && player()->removeListener(emitter, listener));
}

AKRESULT SetPosition(sound::Object object, const AkSoundPosition& position) {
    return result(player() && player()->setPosition(object, position));
}

AKRESULT LoadBank(const std::string& file, uint32_t& id) {
    return player() ? player()->load(file, id) : AKRESULT::failure;
}

AKRESULT LoadBank(const std::string& file, sound::BankCallback callback, void* cookie, uint32_t& id) {
    if (!player()) return AKRESULT::failure;
    id = player()->loadLater(file, callback, cookie);
    return AKRESULT::success;
}

AKRESULT UnloadBank(const std::string& file, const void*) {
    return player() ? player()->unload(file) : AKRESULT::failure;
}

AKRESULT UnloadBank(const std::string& file, const void*, sound::BankCallback callback, void* cookie) {
    if (player()) player()->unloadLater(file, callback, cookie);
    return result(player());
}

uint32_t PostEvent(uint32_t event, sound::Object object, uint32_t flags, sound::EventCallback callback, void* cookie) {
    return player() ? player()->post(event, object, flags & AK_EndOfEvent ? callback : nullptr, cookie) : 0;
}

uint32_t PostEvent(const std::string& event, sound::Object object, uint32_t flags, sound::EventCallback callback,
                   void* cookie) {
    return PostEvent(sound::nameHash(event), object, flags, callback, cookie);
}

void StopPlayingID(uint32_t playing, int fadeMilliseconds, AkCurveInterpolation) {
    if (player()) player()->stop(playing, fadeMilliseconds);
}

void StopAll(sound::Object object) {
    if (player()) player()->stopAll(object);
}

AKRESULT SetSwitch(const std::string& group, const std::string& value, sound::Object object) {
    return result(player() && player()->setSwitch(group, value, object));
}

AKRESULT SetState(const std::string& group, const std::string& value) {
    if (player()) player()->setState(group, value);
    return result(player());
}

AKRESULT SetRTPCValue(const std::string& name, float value, sound::Object object, int, AkCurveInterpolation, bool) {
    return result(player() && player()->setParameter(name, value, object));
}

AKRESULT SetRTPCValueByPlayingID(const std::string& name, float value, uint32_t playing, int, AkCurveInterpolation,
                                 bool) {
    return result(player() && player()->setParameterOf(playing, name, value));
}

AKRESULT RenderAudio(bool) {
    if (player()) player()->render();
    return result(player());
}

AKRESULT Suspend(bool) {
    if (player()) player()->suspend();
    return result(player());
}

AKRESULT WakeupFromSuspend() {
    if (player()) player()->wake();
    return result(player());
}

}   // namespace SoundEngine

}   // namespace AK
