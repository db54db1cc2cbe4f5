/*
 * Turns a rate and a list of bursts into the number of particles that one step brings. Emit works
 * out the steady stream first, leaves its fraction in the emission state for the next step, and
 * then adds the bursts that fall into this one. Distance emission ends before the bursts, so only
 * emission by time has them.
 */
#include "game/zparticle/modules/EmissionModule.h"

namespace ZRP {

EmissionModule::Amount EmissionModule::Emit(float renderScale, ParticleSystemEmissionState& carry,
                                            const ParticleSystemEmissionData& data, Vec3 velocity, float t0, float t1,
                                            float dt, float length) {
    const auto rateAt = [&](float t) { return positive(data.rate.Evaluate(t / length, 1)); };
    const bool byTime = data.type == ParticleSystemEmissionData::kByTime;
    t0 = positive(t0);
    t1 = positive(t1);
    const bool wrapped = byTime && t1 < t0;

    float born;
    if (!byTime)
        born = renderScale != 0 ? rateAt(t1) * dt / renderScale * velocity.length() : 0;
    else if (wrapped)
        born = t1 * rateAt(t1) + (length - t0) * rateAt(length);
    else
        born = (t1 - t0) * rateAt(t1);
    born = within(born, 0, kMostParticles);
    carry.emitFractionStep = born >= 1e-4f ? 1 / born : 1;

    Amount amount;
    // Only whole particles are born, and the rest waits in the carry: 2.6 with 0.5 left over gives
    // 3 now and 0.1 for later.
    amount.continuous = amount.all = int(born + carry.emitRemainder);
    carry.emitRemainder = born + carry.emitRemainder - float(amount.continuous);
    if (!byTime) return amount;

    // The ages of particles, which child systems go by, carry rounding errors that mustn't lose or repeat a burst.
    constexpr float kRounding = 1e-5f;
    for (int i = 0; i < std::min<int>(data.burstCount, ParticleSystemEmissionData::kMostBursts); ++i) {
        const float at = data.burstTimes[i] + kRounding;
        // A wrapped step covers the end of one cycle and the start of the next; the slack past
        // `length` lets a burst set exactly at the end still go off.
        const bool now = wrapped ? at < t1 || (at >= t0 && at <= length + 2 * kRounding) : at >= t0 && at < t1;
        if (at >= 0 && now) amount.all += data.burstCounts[i];
    }
    return amount;
}

void EmissionModule::CheckConsistency() {
    data.rate.scalar = positive(data.rate.scalar);
    data.rate.BuildCurves();
    for (float& time : data.burstTimes) time = positive(time);
}

}   // namespace ZRP
