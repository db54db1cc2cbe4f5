/*
 * Places new particles within a shape and gives them the direction in which they leave it. Start
 * picks a function for the shape's type, and Place runs it for the particles from `first` to the
 * end, in the emitter's space. InitialModule::Start has to come first, because Place adds to the
 * position it set and keeps the length of its velocity. The numbers come from the module's own
 * generator, so the order and count of draws decide what a seed brings.
 */
#include "game/zparticle/modules/ShapeModule.h"

#include <cmath>

namespace ZRP {

namespace {

constexpr float kFullTurn = 6.2831855f;

// What a shape says of one particle.
struct Birth {
    // In the emitter's space. The direction needn't have length 1, since Place normalizes it.
    Vec3 offset, direction;
    bool anyDirection;   // random instead
};

engine::Vec2 onCircle(float radians) {
    return {std::cos(radians), std::sin(radians)};
}
// The draw runs backwards from a full turn: 0.25 gives 270 degrees.
engine::Vec2 somewhereOnCircle(float random) {
    return onCircle((1 - random) * kFullTurn);
}

}   // namespace

void ShapeModule::AwakeFromLoad(const ParticleSystemReadOnlyState& readOnlyState) {
    random.SetSeed(readOnlyState.randomSeed ? readOnlyState.randomSeed : GetGlobalRandomSeed());
}

// Evenly over the sphere.
Vec3 ShapeModule::RandomUnit() {
    const float up = random.GetFloat(), around = random.GetFloat();
    // Bands of equal height on a sphere have equal area, so an even z gives an even spread. A draw
    // of 0.25 gives z 0.5 and a circle of radius 0.866 at that height.
    const float z = (1 - up) - up;
    return Vec3(somewhereOnCircle(around) * std::sqrt(positive(1 - z * z)), z);
}

template <class Shape>
void ShapeModule::Place(const ParticleSystemState& state, ParticleSystemParticles& particles,
                        const engine::Mat4& emitMatrix, size_t first, Shape shape) {
    for (size_t i = first; i < particles.array_size(); ++i) {
        const Birth birth = shape(i);
        const Vec3 direction = (birth.anyDirection ? RandomUnit() : birth.direction).normalized();
        const Vec3 scale = state.emitterScale, p = birth.offset;
        particles.velocity[i] = emitMatrix.transformDirection(direction * particles.velocity[i].length());
        // The emitter's scale stretches the place only, not the direction.
        particles.position[i] += emitMatrix.transformDirection({p.x * scale.x, p.y * scale.y, p.z * scale.z});
    }
}

void ShapeModule::Start(const ParticleSystemState& state, ParticleSystemParticles& particles,
                        const engine::Mat4& emitMatrix, size_t first) {
    const auto place = [&](auto shape) { Place(state, particles, emitMatrix, first, shape); };
    const float thickness = within(radiusThickness, 0, 1);
    const float slope = engine::toRadians(angle), side = std::sin(slope), ahead = std::cos(slope);

    const auto ball = [&](bool half) {
        const float hollow = (1 - thickness) * (1 - thickness) * (1 - thickness);
        place([=, this](size_t) {
            const float depth = random.GetFloat();
            // The cube root spreads particles evenly over the volume between the hollow core and
            // the surface. With thickness 0.5 `hollow` is 0.125, so a depth of 1 lands at half the
            // radius and a depth of 0 on the surface.
            Vec3 p = RandomUnit() * (radius * std::pow(hollow * depth + (1 - depth), 1 / 3.f));
            // Folding the lower half over the upper one keeps the spread even.
            if (half) p.z = std::abs(p.z);
            return Birth{p, p, randomDirection};
        });
    };
    const auto shell = [&](bool half) {
        place([=, this](size_t) {
            Vec3 p = RandomUnit() * radius;
            if (half) p.z = std::abs(p.z);
            return Birth{p, p, randomDirection};
        });
    };
    const auto cone = [&](bool rim, bool volume) {
        const float inner = std::max(1 - thickness, 0.001f);
        place([=, this](size_t) {
            float out = 1;
            if (!rim) {
                const float r = random.GetFloat();
                // From the rim inward to `inner`: with thickness 0.25 and a draw of 0.5 it is
                // 0.875 of the radius.
                out = inner * r + (1 - r);
            }
            const engine::Vec2 c = somewhereOnCircle(random.GetFloat()) * out;
            // The tilt grows with the distance from the axis: at an angle of 30 degrees a particle
            // on the rim leaves at 30, one halfway out at about 16.
            Vec3 offset(c * radius), direction(c * side, ahead);
            // Moved along its own direction, so that it stays within the widening cone.
            if (volume) {
                offset += direction.normalized() * (length * random.GetFloat());
            } else if (randomDirection) {   // still within the cone
                const engine::Vec2 around = somewhereOnCircle(random.GetFloat());
                direction = Vec3(around * (side * std::sqrt(positive(1 - random.GetFloat()))), ahead);
            }
            // Only the volume gives up the cone for any direction.
            return Birth{offset, direction, volume && randomDirection};
        });
    };

    switch (ParticleSystemShapeType(type)) {
    case ParticleSystemShapeType::Sphere: return ball(false);
    case ParticleSystemShapeType::SphereShell: return shell(false);
    case ParticleSystemShapeType::Hemisphere: return ball(true);
    case ParticleSystemShapeType::HemisphereShell: return shell(true);
    case ParticleSystemShapeType::Cone: return cone(false, false);
    case ParticleSystemShapeType::ConeShell: return cone(true, false);
    case ParticleSystemShapeType::ConeVolume: return cone(false, true);
    case ParticleSystemShapeType::ConeVolumeShell: return cone(true, true);
    case ParticleSystemShapeType::Box:
        return place([this](size_t) {
            const float x = random.GetFloat(), y = random.GetFloat(), z = random.GetFloat();
            return Birth{{boxX * (0.5f - x), boxY * (0.5f - y), boxZ * (0.5f - z)}, {0, 0, 1}, randomDirection};
        });
    case ParticleSystemShapeType::Circle: {
        const float whole = engine::toRadians(arc), inner = std::sqrt(1 - thickness);
        // Each new particle has its own slot of the arc: 360 degrees for 4 particles make 90 each.
        // The lower bound of 1 avoids dividing by zero when none is new.
        const float slot = whole / float(std::max<size_t>(particles.array_size() - first, 1));
        // Drawn once for the whole batch. At spreadSpaceThickness 0 the particles stand exactly a
        // slot apart, turned together; at 1 the phase is 0 and each strays over its whole slot.
        const float phase = burstSpread ? (1 - spreadSpaceThickness) * random.GetFloat() : 0;
        return place([=, this](size_t i) {
            const float r = random.GetFloat();
            const float at = burstSpread ? slot * (phase + r * spreadSpaceThickness + float(i - first)) : whole * r;
            const float depth = random.GetFloat();
            const Vec3 direction(onCircle(at));
            // The root evens out the area. Thickness 1 makes `inner` 0 and fills the disc;
            // thickness 0 puts all on the rim.
            return Birth{direction * (radius * std::sqrt(depth + inner * (1 - depth))), direction, randomDirection};
        });
    }
    // Here, as for a type without a case, particles stay as InitialModule::Start made them: at the
    // emitter, going straight ahead.
    case ParticleSystemShapeType::None: break;
    }
}

void ShapeModule::CheckConsistency() {
    // In balls and shells the offset serves as the direction too, so a radius of zero would leave
    // none.
    radius = within(radius, 0.01f, std::numeric_limits<float>::max());
    angle = within(angle, 0, 90);
    length = positive(length);
    type = std::clamp(type, 0, 11);
    for (float* side : {&boxX, &boxY, &boxZ}) *side = positive(*side);
}

}   // namespace ZRP
