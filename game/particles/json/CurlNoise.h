#pragma once

#include "engine/math/Math.h"

#include <span>

// A wind that swirls and never gathers or thins out what it carries: the curl of three fields of Perlin noise.
// Obstacles can bend it round them.
namespace CurlNoise {

struct CurlSettings {
    bool approximateNormals = true;   // at obstacles: quicker
    float frequency = 1;
    int octaves = 2;   // each finer by `lacunarity` and weaker by `persistence`
    float lacunarity = 2, persistence = 0.5f;
};
void SetCurlSettings(const CurlSettings& settings);   // for all that is asked from now on

engine::Vec3 ComputeCurlWithoutObstacles(engine::Vec3 point);

// Something in the wind's way.
class Volume {
public:
    // The transform leads from the world into the volume's own space, where it stands upright round the origin.
    Volume(const engine::Mat4& transform, float radius);
    Volume(const engine::Mat4& transform, float radius, float height);   // a cylinder
    Volume(const engine::Mat4& transform, engine::Vec3 halfSizes);       // a box

    float DistanceToSurface(engine::Vec3 point) const;   // below 0 inside
    engine::Vec3 getTranslation() const { return {_transform.m[12], _transform.m[13], _transform.m[14]}; }

private:
    enum class Kind { sphere, cylinder, box };
    Kind _kind;
    engine::Vec3 _extents;
    engine::Mat4 _transform;
};
engine::Vec3 ComputeCurl(engine::Vec3 point, std::span<const Volume> volumes);

namespace PerlinNoise3 {
struct Sample {
    float value = 0;
    engine::Vec3 gradient;   // how the value changes along x, y and z
};
inline constexpr int kMostOctaves = 16;

Sample EvaluateNoise(engine::Vec3 point, float frequency);
// Weighted mean of octaves; at least one.
Sample Noise(engine::Vec3 point, float frequency, int octaves, float lacunarity, float persistence);
}   // namespace PerlinNoise3

}   // namespace CurlNoise
