/*
 * Starts the sound engine's parts in the order in which they build on one another and ends them in
 * reverse. `Initialize` fills the settings, adds the Java machine and activity, and leaves the
 * start to `_init`, which also sets the base path and the language and loads "Init.bnk". When a
 * part fails, the singleton ends itself and its destructor takes down what had started, so the
 * start code has no cleanup of its own.
 */
#include "game/audio/PloxWwise.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"

#include <algorithm>

using engine::Single;

namespace {

// Designated initializers have to keep the order of the struct's declaration, or this doesn't
// compile.
constexpr AkSpatialAudioInitSettings kSpace{
    .uMaxSoundPropagationDepth = 8,
    .uDiffractionFlags = 11,
    .fDiffractionShadowAttenFactor = 1,
    .fDiffractionShadowDegrees = 30,
    .fMovementThreshold = 1,
    .uNumberOfPrimaryRays = 100,
    .uMaxReflectionOrder = 1,
    .fMaxPathLength = 10000,
    .bEnableDiffractionOnReflection = true,
    .bEnableDirectPathDiffraction = true,
    .bEnableTransmission = true,
};

bool isFine(AKRESULT result) {
    return result == AKRESULT::success;
}

}   // namespace

PloxWwise* PloxWwise::GetInstance() {
    return Single<PloxWwise>::get();
}

PloxWwise::PloxWwise() = default;

PloxWwise::~PloxWwise() {
    AK::MusicEngine::Term();
    // This also runs after a start that broke off halfway, so the parts are asked first whether
    // they are up.
    if (AK::SoundEngine::IsInitialized()) AK::SoundEngine::Term();
    // The streaming device belongs to the stream manager and ends before it. Memory goes last,
    // since the other parts allocate from it.
    if (streams) lowLevelIO.Term();
    streams = nullptr;
    if (AK::MemoryMgr::IsInitialized()) AK::MemoryMgr::Term();
}

void PloxWwise::TerminateWwise() {
    Single<PloxWwise>::end();
}

void PloxWwise::UpdateWwise() {
    AK::SoundEngine::RenderAudio(true);
}

bool PloxWwise::Initialize(engine::java::PackagedFiles*, const std::string& basePath) {
    if (AK::SoundEngine::IsInitialized()) return true;   // a second start would fail, and take the first one down
    // `_init` takes the front entry as the base path, so this has to come before any
    // `AddSearchPath`.
    searchPaths.push_back(basePath);
    generateDefaultSettings();
    // Has to follow the defaults, which would overwrite the Java machine and activity.
    initForAndroid();
    return _init();
}

void PloxWwise::generateDefaultSettings() {
    AK::MemoryMgr::GetDefaultSettings(memorySettings);
    AK::StreamMgr::GetDefaultSettings(streamSettings);
    AK::StreamMgr::GetDefaultDeviceSettings(deviceSettings);
    AK::SoundEngine::GetDefaultInitSettings(initSettings);
    AK::SoundEngine::GetDefaultPlatformInitSettings(platformSettings);
    AK::MusicEngine::GetDefaultInitSettings(musicSettings);
}

void PloxWwise::initForAndroid() {
    platformSettings.pJavaVM = engine::java::machine();
    platformSettings.jActivity = engine::java::activity();
    lowLevelIO.InitAndroidIO(platformSettings.pJavaVM, platformSettings.jActivity);
}

bool PloxWwise::_init() {
    if (!initComponents()) {
        TerminateWwise();   // this object is gone
        return false;
    }
    lowLevelIO.SetBasePath(searchPaths.front());
    if (!isFine(AK::StreamMgr::SetCurrentLanguage("English(US)"))) {
        TerminateWwise();
        return false;
    }
    uint32_t bank = 0;
    return isFine(AK::SoundEngine::LoadBank("Init.bnk", bank));
}

// Memory comes first because the rest allocates from it, and the sound engine needs the stream
// manager and its device. The first failure returns at once and leaves the parts already started
// to the destructor.
bool PloxWwise::initComponents() {
    if (!isFine(AK::MemoryMgr::Init(memorySettings))) return false;
    streams = AK::StreamMgr::Create(streamSettings);
    if (!streams) {
        engine::log("AK::StreamMgr::Create() failed");
        return false;
    }
    deviceSettings.bUseStreamCache = true;
    if (!isFine(lowLevelIO.Init(deviceSettings, false))) return false;
    if (!isFine(AK::SoundEngine::Init(initSettings, platformSettings))) return false;
    if (!isFine(AK::MusicEngine::Init(musicSettings))) return false;
    if (!isFine(AK::SpatialAudio::Init(kSpace))) return false;

    // The same id as `ZyrWise::kListener`, so what is posted on that object sounds at the listener
    // itself.
    AK::SoundEngine::RegisterGameObj(listenerId, "Listener (Default)");
    AK::SoundEngine::SetDefaultListeners(&listenerId, 1);
    outputId = AK::SoundEngine::GetOutputID(GetDefaultAudioDeviceSharesetId(), 0);
    return true;
}

bool PloxWwise::AddSearchPath(const std::string& path) {
    // Paths are compared as plain text: "sound" and "sound/" count as two. The base path is in the
    // list too, so adding it again returns false.
    if (std::ranges::count(searchPaths, path)) return false;
    lowLevelIO.AddBasePath(path);
    searchPaths.push_back(path);
    return true;
}

uint32_t PloxWwise::GetDefaultAudioDeviceSharesetId() const {
    return AK::SoundEngine::GetIDFromString("System");
}
