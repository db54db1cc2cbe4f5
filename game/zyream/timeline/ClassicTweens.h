#pragma once

#include "game/zyream/nodes/ZYRNodeButton.h"
#include "game/zyream/timeline/KeyframeEasing.h"
#include "game/zyream/timeline/ParticleTweens.h"
#include "game/zyream/timeline/PropertyTweens.h"

// The names under which the classic scene format knows the same things. The particle tweens reach every kind of
// Emitter. Its timeline manager is zyream::ZYRAnimationManager, where `setSceneFileName` and `getSceneFileName` are
// `setZYRFileName` and `getZYRFileName`.
using EXControlButton = zyream::ZYRNodeButton;

using ClassicFrameIndexTo = zyream::ZYRFrameIndexTo;
using ClassicEaseInstant = zyream::ZYREaseInstant;

using ClassicParticlePosVarTo = zyream::ZYRParticlePosVarTo;
using ClassicGravityTo = zyream::ZYRGravityTo;
using ClassicParticleSpeedTo = zyream::ZYRParticleSpeedTo;
using ClassicParticleLifeTo = zyream::ZYRParticleLifeTo;
using ClassicParticleStartSizeTo = zyream::ZYRParticleStartSizeTo;
using ClassicParticleEndSizeTo = zyream::ZYRParticleEndSizeTo;
using ClassicParticleStartSpinTo = zyream::ZYRParticleStartSpinTo;
using ClassicParticleEndSpinTo = zyream::ZYRParticleEndSpinTo;
using ClassicParticleAngleTo = zyream::ZYRParticleAngleTo;
using ClassicParticleTangentialAccelTo = zyream::ZYRParticleTangentialAccelTo;
using ClassicParticleRadialAccelTo = zyream::ZYRParticleRadialAccelTo;
using ClassicParticleStartRadiusTo = zyream::ZYRParticleStartRadiusTo;
using ClassicParticleEndRadiusTo = zyream::ZYRParticleEndRadiusTo;
using ClassicParticleRotatePerSecondTo = zyream::ZYRParticleRotatePerSecondTo;
