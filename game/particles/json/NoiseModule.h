#pragma once

#include "engine/base/Json.h"
#include "game/particles/json/CurlNoise.h"
#include "game/particles/json/ParticleSystemModule.h"

// Lets particles drift as if in smoke.
class NoiseModule : public ParticleSystemModule {
public:
    explicit NoiseModule(const engine::Json& file) :
        ParticleSystemModule(kNoiseModule), _settings{true, file["noise_frequency"].toFloat(),
                                                      file["noise_octaves"].toInt(), file["noise_lacunarity"].toFloat(),
                                                      file["noise_persistence"].toFloat()},
        _strength(file["noise_strength"].toFloat()) {}

    // By how much a particle at that place moves in one update.
    engine::Vec3 generateNoise(engine::Vec3 point) const {
        CurlNoise::SetCurlSettings(_settings);
        return CurlNoise::ComputeCurlWithoutObstacles(point) * _strength;
    }

private:
    CurlNoise::CurlSettings _settings;
    float _strength;
};
