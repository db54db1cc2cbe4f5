#pragma once

#include "engine/math/Vec.h"

#include <cstdint>

enum class AKRESULT { success = 1, failure = 2 };

// How a value moves to another. All are played as the straight one.
enum class AkCurveInterpolation { linear = 4 };

// Where a sound comes from: x to the right and y up, from the middle of the screen, in points.
struct AkTransform {
    engine::Vec3 front{0, 1, 0}, top{0, 0, 1}, position;
};
using AkSoundPosition = AkTransform;

// What the parts of the sound engine want to know at their start.
struct AkMemSettings {};
struct AkStreamMgrSettings {};
struct AkDeviceSettings {
    bool bUseStreamCache = false;
};
struct AkInitSettings {};
struct AkPlatformInitSettings {
    void *pJavaVM = nullptr, *jActivity = nullptr;
};
struct AkMusicSettings {};
struct AkSpatialAudioInitSettings {
    uint32_t uMaxSoundPropagationDepth = 0, uDiffractionFlags = 0;
    float fDiffractionShadowAttenFactor = 0, fDiffractionShadowDegrees = 0, fMovementThreshold = 0;
    uint32_t uNumberOfPrimaryRays = 0, uMaxReflectionOrder = 0;
    float fMaxPathLength = 0;
    bool bEnableDiffractionOnReflection = false, bEnableDirectPathDiffraction = false, bEnableTransmission = false;
};

namespace sound {

using Object = uint64_t;   // who makes or hears a sound

// What the callback of a posted event learns.
struct PostedEvent {
    Object object = 0;
    uint32_t playingID = 0, eventID = 0;
};

// Both come on a thread of the sound engine, never inside a call to it.
using EventCallback = void (*)(uint32_t type, const PostedEvent& event, void* cookie);
using BankCallback = void (*)(uint32_t bankID, AKRESULT result, void* cookie);

}   // namespace sound

// The type of event callbacks; the only one that there is.
inline constexpr uint32_t AK_EndOfEvent = 1;
