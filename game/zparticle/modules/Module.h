#pragma once

#include "game/zparticle/curves/Gradient.h"
#include "game/zparticle/curves/MinMaxCurve.h"
#include "game/zparticle/data/Numbers.h"
#include "game/zparticle/data/Rand.h"
#include "game/zparticle/data/SystemState.h"

namespace ZRP {

// One thing that an effect can do with its particles. Most are off until the effect's file turns them on.
//
// Modules work on ranges of particles, [first, last). What `CheckConsistency` clamps is wanted only of effect files;
// scene files keep their numbers, and modules see to it that none does harm.
struct ParticleSystemModule {
    bool enabled = false;
};

}   // namespace ZRP
