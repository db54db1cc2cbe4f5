#pragma once

#include "kits/sound/SoundFolders.h"
#include "kits/sound/Types.h"

#include <memory>
#include <string>

// The sound engine as the game knows it. Its parts start in the order of this file, each on the ones before it, and end
// the other way round; then they can start anew. All calls come from the engine's thread.
namespace AK {

namespace MemoryMgr {
void GetDefaultSettings(AkMemSettings& settings);
AKRESULT Init(const AkMemSettings& settings);
bool IsInitialized();
void Term();
}   // namespace MemoryMgr

// Streams from files; made by Create, gone with the last who keeps it.
class StreamManager {};

namespace StreamMgr {
void GetDefaultSettings(AkStreamMgrSettings& settings);
void GetDefaultDeviceSettings(AkDeviceSettings& settings);
std::shared_ptr<StreamManager> Create(const AkStreamMgrSettings& settings);   // null when it can't
AKRESULT SetCurrentLanguage(const std::string& language);
}   // namespace StreamMgr

namespace SoundEngine {
void GetDefaultInitSettings(AkInitSettings& settings);
void GetDefaultPlatformInitSettings(AkPlatformInitSettings& settings);
AKRESULT Init(const AkInitSettings& settings, const AkPlatformInitSettings& platform);
bool IsInitialized();
void Term();   // what plays ends, and is reported before this returns

uint32_t GetIDFromString(const std::string& name);
uint64_t GetOutputID(uint32_t kind, uint32_t device);

// --- Objects: who makes sounds and who hears them ---
AKRESULT RegisterGameObj(sound::Object object, const std::string& name = "");   // again: nothing changes
AKRESULT UnregisterGameObj(sound::Object object);                               // its sounds end
AKRESULT SetDefaultListeners(const sound::Object* listeners, uint32_t count);
AKRESULT AddListener(sound::Object emitter, sound::Object listener);
AKRESULT RemoveListener(sound::Object emitter, sound::Object listener);
AKRESULT SetPosition(sound::Object object, const AkSoundPosition& position);

// --- Banks: "NAME.bnk" in one of the sound folders. The forms with a callback answer by it, exactly once ---
AKRESULT LoadBank(const std::string& file, uint32_t& id);
AKRESULT LoadBank(const std::string& file, sound::BankCallback callback, void* cookie, uint32_t& id);
AKRESULT UnloadBank(const std::string& file, const void* memory);
AKRESULT UnloadBank(const std::string& file, const void* memory, sound::BankCallback callback, void* cookie);

// --- Events. 0: refused, and nothing is called back ---
uint32_t PostEvent(uint32_t event, sound::Object object, uint32_t flags = 0, sound::EventCallback callback = nullptr,
                   void* cookie = nullptr);
uint32_t PostEvent(const std::string& event, sound::Object object, uint32_t flags = 0,
                   sound::EventCallback callback = nullptr, void* cookie = nullptr);
void StopPlayingID(uint32_t playing, int fadeMilliseconds = 0,
                   AkCurveInterpolation curve = AkCurveInterpolation::linear);
void StopAll(sound::Object object);

AKRESULT SetSwitch(const std::string& group, const std::string& value, sound::Object object);
AKRESULT SetState(const std::string& group, const std::string& value);
AKRESULT SetRTPCValue(const std::string& name, float value, sound::Object object, int milliseconds = 0,
                      AkCurveInterpolation curve = AkCurveInterpolation::linear, bool atOnce = false);
AKRESULT SetRTPCValueByPlayingID(const std::string& name, float value, uint32_t playing, int milliseconds = 0,
                                 AkCurveInterpolation curve = AkCurveInterpolation::linear, bool atOnce = false);

// --- Time ---
AKRESULT RenderAudio(bool allowSync = true);   // once a frame
AKRESULT Suspend(bool render = false);         // sounds stand still, and none is reported
AKRESULT WakeupFromSuspend();
}   // namespace SoundEngine

namespace MusicEngine {
void GetDefaultInitSettings(AkMusicSettings& settings);
AKRESULT Init(const AkMusicSettings& settings);
void Term();
}   // namespace MusicEngine

namespace SpatialAudio {
AKRESULT Init(const AkSpatialAudioInitSettings& settings);
}   // namespace SpatialAudio

}   // namespace AK
