#include "game/particles/json/CurlNoise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <limits>

using engine::Vec3;

namespace CurlNoise {

namespace PerlinNoise3 {
namespace {

// Ken Perlin's reference permutation.
constexpr uint8_t kPermutation[256] = {
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180};

constexpr Vec3 kGradients[16] = {{1, 1, 0},  {-1, 1, 0},  {1, -1, 0}, {-1, -1, 0}, {1, 0, 1},  {-1, 0, 1},
                                 {1, 0, -1}, {-1, 0, -1}, {0, 1, 1},  {0, -1, 1},  {0, 1, -1}, {0, -1, -1},
                                 {1, 1, 0},  {-1, 1, 0},  {0, -1, 1}, {0, -1, -1}};

// One coordinate: its cell, the place in it, and how far the blend from one side to the other is.
struct Axis {
    explicit Axis(float at) {
        if (!(std::abs(at) < 1e9f)) at = 0;   // no number, or too far out for any noise
        cell = int(at);
        if (float(cell) > at) --cell;   // much quicker than std::floor
        place = at - float(cell);
        fade = place * place * place * (place * (place * 6 - 15) + 10);
        slope = 30 * place * place * (place - 1) * (place - 1);
    }
    float place, fade, slope;
    int cell;
};

// The value seen from one corner and its gradient, four numbers that are blended at once.
struct Corner {
    alignas(16) float parts[4];
};

Corner blend(const Corner& a, const Corner& b, float fade) {
    Corner result;
    for (int i = 0; i < 4; ++i) result.parts[i] = a.parts[i] + (b.parts[i] - a.parts[i]) * fade;
    return result;
}

int hash(int i) {
    return kPermutation[i & 255];
}

}   // namespace

Sample EvaluateNoise(Vec3 point, float frequency) {
    const Axis x(point.x * frequency), y(point.y * frequency), z(point.z * frequency);

    // The eight corners, x changing fastest, then y.
    Corner corners[8];
    for (int edge = 0; edge < 4; ++edge) {
        const int right = edge & 1, up = edge >> 1;
        const int column = hash(hash(x.cell + right) + y.cell + up) + z.cell;
        for (int far = 0; far < 2; ++far) {
            const Vec3 g = kGradients[hash(column + far) & 15];
            const Vec3 from(x.place - float(right), y.place - float(up), z.place - float(far));
            corners[far * 4 + edge] = {{g.dot(from), g.x, g.y, g.z}};
        }
    }

    // Blended along x, then y, then z. Each blend adds a slope of its own: that of the difference it runs over.
    const auto value = [&](int corner) { return corners[corner].parts[0]; };
    const auto mix = [](float a, float b, float fade) { return a + (b - a) * fade; };
    const float alongX = mix(mix(value(1) - value(0), value(3) - value(2), y.fade),
                             mix(value(5) - value(4), value(7) - value(6), y.fade), z.fade);
    const Corner nearLow = blend(corners[0], corners[1], x.fade), nearHigh = blend(corners[2], corners[3], x.fade);
    const Corner farLow = blend(corners[4], corners[5], x.fade), farHigh = blend(corners[6], corners[7], x.fade);
    const float alongY = mix(nearHigh.parts[0] - nearLow.parts[0], farHigh.parts[0] - farLow.parts[0], z.fade);
    const Corner near = blend(nearLow, nearHigh, y.fade), far = blend(farLow, farHigh, y.fade);
    const Corner all = blend(near, far, z.fade);
    const Vec3 slope(x.slope * alongX, y.slope * alongY, z.slope * (far.parts[0] - near.parts[0]));
    return {all.parts[0], (Vec3(all.parts[1], all.parts[2], all.parts[3]) + slope) * frequency};
}

Sample Noise(Vec3 point, float frequency, int octaves, float lacunarity, float persistence) {
    Sample sum = EvaluateNoise(point, frequency);
    float weight = 1, weights = 1;
    for (int i = 1; i < std::min(octaves, kMostOctaves); ++i) {
        frequency *= lacunarity;
        weight *= persistence;
        weights += weight;
        const Sample octave = EvaluateNoise(point, frequency);
        sum.value += octave.value * weight;
        sum.gradient += octave.gradient * weight;
    }
    return {sum.value / weights, sum.gradient / weights};
}

}   // namespace PerlinNoise3

namespace {

CurlSettings current;

float nearest(Vec3 point, std::span<const Volume> volumes, const Volume** which = nullptr) {
    float distance = std::numeric_limits<float>::max();
    for (const Volume& volume : volumes) {
        const float d = volume.DistanceToSurface(point);
        if (d >= distance) continue;
        distance = d;
        if (which) *which = &volume;
    }
    return distance;
}

// From -1 inside an obstacle to 1 where it isn't felt any more.
float ramp(float distance) {
    const float r = (distance + 1) * 0.5f;
    if (r < 0) return -1;
    if (r > 1) return 1;
    return r * r * r * (r * (6 * r - 15) + 10) * 2 - 1;
}

// The field whose curl flows round the volumes.
Vec3 bentPotential(Vec3 point, std::span<const Volume> volumes) {
    const Volume* closest = nullptr;
    const float distance = nearest(point, volumes, &closest);
    Vec3 normal;
    if (current.approximateNormals) {
        if (closest) normal = closest->getTranslation() + point;
    } else {
        constexpr float kStep = 0.01f;
        normal = Vec3(nearest(point + Vec3(kStep, 0, 0), volumes) - distance,
                      nearest(point + Vec3(0, kStep, 0), volumes) - distance,
                      nearest(point + Vec3(0, 0, kStep), volumes) - distance)
                     .normalized();
    }
    const float value = PerlinNoise3::Noise(point, 1, 1, 0, 0).value;
    const Vec3 potential(value, value, value);
    const float share = ramp(distance);
    return potential * share + normal * ((1 - share) * normal.dot(potential));
}

}   // namespace

void SetCurlSettings(const CurlSettings& settings) {
    current = settings;
}

Vec3 ComputeCurlWithoutObstacles(Vec3 point) {
    const auto field = [&](Vec3 offset) {
        return PerlinNoise3::Noise(point + offset, current.frequency, current.octaves, current.lacunarity,
                                   current.persistence)
            .gradient;
    };
    const Vec3 a = field({}), b = field({31.341f, -43.23f, 12.34f}), c = field({-231.341f, 124.23f, -54.34f});
    return {c.y - b.z, a.z - c.x, b.x - a.y};
}

Vec3 ComputeCurl(Vec3 point, std::span<const Volume> volumes) {
    if (volumes.empty() || (nearest(point, volumes) + 1) * 0.5f >= 1) return ComputeCurlWithoutObstacles(point);
    constexpr float kStep = 1e-4f;
    const auto change = [&](Vec3 step) {
        return (bentPotential(point + step, volumes) - bentPotential(point - step, volumes)) / (2 * kStep);
    };
    const Vec3 x = change({kStep, 0, 0}), y = change({0, kStep, 0}), z = change({0, 0, kStep});
    return {y.z - z.y, z.x - x.z, x.y - y.x};
}

Volume::Volume(const engine::Mat4& transform, float radius) :
    _kind(Kind::sphere), _extents(radius, radius, radius), _transform(transform) {}

Volume::Volume(const engine::Mat4& transform, float radius, float height) :
    _kind(Kind::cylinder), _extents(radius, height, 0), _transform(transform) {}

Volume::Volume(const engine::Mat4& transform, Vec3 halfSizes) :
    _kind(Kind::box), _extents(halfSizes), _transform(transform) {}

float Volume::DistanceToSurface(Vec3 point) const {
    const Vec3 p = _transform.transformPoint(point);
    const auto outside = [](float v) { return std::max(v, 0.f); };
    switch (_kind) {
    case Kind::sphere: return p.length() - _extents.x;
    case Kind::cylinder: {
        const float side = std::hypot(p.x, p.z) - _extents.x, end = std::abs(p.y) - _extents.y * 0.5f;
        return std::min(std::max(side, end), 0.f) + std::hypot(outside(side), outside(end));
    }
    case Kind::box: break;
    }
    const Vec3 e(std::abs(p.x) - _extents.x, std::abs(p.y) - _extents.y, std::abs(p.z) - _extents.z);
    return std::min(std::max({e.x, e.y, e.z}), 0.f) + Vec3(outside(e.x), outside(e.y), outside(e.z)).length();
}

}   // namespace CurlNoise
