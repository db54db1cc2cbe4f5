#pragma once

#include "engine/math/Mat4.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>
#include <type_traits>
#include <utility>
#include <vector>

namespace ZRP {

inline constexpr float kInfinity = std::numeric_limits<float>::infinity();

// Curves are computed part by part: one for a float, three for a vector, four for a quaternion.
template <class T> using Parts = std::array<float, sizeof(T) / sizeof(float)>;

template <class T> T Zero() {   // a turn of nothing but zeros is no turn, but what an empty curve gives
    return std::bit_cast<T>(Parts<T>{});
}

template <class T> struct KeyframeTpl {
    float time = 0;
    T value = Zero<T>();
    T inSlope = Zero<T>();
    T outSlope = Zero<T>();
    uint32_t tangentMode = 0;   // only carried along
};

// Between two keys, the parts with an endless slope hold their value until the next key.
template <class T> bool IsStepped(const KeyframeTpl<T>& left, const KeyframeTpl<T>& right, size_t part) {
    const auto out = std::bit_cast<Parts<T>>(left.outSlope), in = std::bit_cast<Parts<T>>(right.inSlope);
    return out[part] == kInfinity || in[part] == kInfinity;
}
template <class T> void HandleSteppedTangent(const KeyframeTpl<T>& left, const KeyframeTpl<T>& right, T& tangent) {
    auto parts = std::bit_cast<Parts<T>>(tangent);
    for (size_t k = 0; k < parts.size(); ++k) {
        if (IsStepped(left, right, k)) parts[k] = kInfinity;
    }
    tangent = std::bit_cast<T>(parts);
}

// Beyond the keys of a curve: the end's value holds, or the curve repeats, each time or every other time forwards.
// Scene files number them 8, 2 and 4.
enum class Infinity : int { PingPong = 0, Loop = 1, Clamp = 2 };

constexpr int ToInternalInfinity(int external) {
    return int(external == 4 ? Infinity::PingPong : external == 2 ? Infinity::Loop : Infinity::Clamp);
}
constexpr int FromInternalInfinity(int internal) {
    return internal == int(Infinity::PingPong) ? 4 : internal == int(Infinity::Loop) ? 2 : 8;
}

// A value over time through keys, each with the slopes at which the curve comes and leaves. An endless slope makes a
// step: the value holds until the next key.
//
// The piece used last is remembered, so neighbouring times cost no search. Keys want ascending times; out of order they
// give odd values, nothing worse.
template <class T> class AnimationCurveTpl {
public:
    using Keyframe = KeyframeTpl<T>;

    T Evaluate(float t) const {
        if (t >= _cache.startTime && t < _cache.endTime) return _cache.at(t);
        return EvaluateAnew(t);
    }

    // At the ends the value holds, whatever the rules say. Zero without keys.
    T EvaluateClamp(float t) const {
        if (m_Curve.empty()) return Zero<T>();
        return EvaluateWithoutCache(std::isnan(t) ? firstTime() : std::clamp(t, firstTime(), lastTime()));
    }

    T EvaluateWithoutCache(float t) const {
        if (m_Curve.empty()) return Zero<T>();
        int lhs = 0, rhs = 0;
        t = WrapTime(t);
        FindIndexForSampling(t, lhs, rhs);
        const Cache piece = CalculateCacheData(lhs, rhs, 0);
        return piece.at(std::min(t, std::max(piece.endTime, piece.startTime)));
    }

    const std::vector<Keyframe>& GetKeys() const { return m_Curve; }
    void SetKeys(std::vector<Keyframe> keys) {
        m_Curve = std::move(keys);
        InvalidateCache();
    }
    // Where the key went in order of time; -1 when there is one at that time already.
    int AddKey(const Keyframe& key) {
        const auto place = std::ranges::lower_bound(m_Curve, key.time, {}, &Keyframe::time);
        if (place != m_Curve.end() && place->time == key.time) return -1;
        InvalidateCache();
        const auto added = m_Curve.insert(place, key);
        return int(added - m_Curve.begin());
    }
    void RemoveKeys(int first, int last) {
        m_Curve.erase(m_Curve.begin() + first, m_Curve.begin() + last);
        InvalidateCache();
    }

    // For editors: the key that begins the piece with this time, -1 for a time that isn't between the keys.
    int FindIndex(float t) const {
        return m_Curve.empty() || !(t > firstTime() && t < lastTime()) ? -1 : FindIndex(-1, t);
    }
    // Looks near the index found last, if there is one. The first and the last piece answer for what lies beyond.
    int FindIndex(int last, float t) const {
        const int count = int(m_Curve.size());
        const auto timeOf = [this](int i) { return m_Curve[size_t(i)].time; };
        if (last >= 0 && last + 3 < count && t > timeOf(last)) {
            for (int i = last; i < last + 3; ++i)
                if (timeOf(i + 1) > t) return i;
        } else if (last > 2 && last < count && t <= timeOf(last)) {
            for (int i = last - 1; i >= last - 3; --i)
                if (timeOf(i) < t) return i;
        }
        const auto next = std::ranges::lower_bound(m_Curve, t, {}, &Keyframe::time);
        return std::clamp(int(next - m_Curve.begin()) - 1, 0, std::max(count - 2, 0));
    }

    // The times of the first and the last key; from +endless to -endless without any.
    std::pair<float, float> GetRange() const {
        return m_Curve.empty() ? std::pair(kInfinity, -kInfinity) : std::pair(firstTime(), lastTime());
    }

    // In the numbers of scene files.
    void SetPreInfinity(int external) { SetInfinities(ToInternalInfinity(external), int(m_PostInfinity)); }
    void SetPostInfinity(int external) { SetInfinities(int(m_PreInfinity), ToInternalInfinity(external)); }
    int GetPreInfinity() const { return FromInternalInfinity(int(m_PreInfinity)); }
    int GetPostInfinity() const { return FromInternalInfinity(int(m_PostInfinity)); }
    // In our own, which effect files have.
    void SetInfinities(int before, int after) {
        const auto known = [](int i) { return i == 0 || i == 1 ? Infinity(i) : Infinity::Clamp; };
        m_PreInfinity = known(before);
        m_PostInfinity = known(after);
        InvalidateCache();
    }
    Infinity PreInfinity() const { return m_PreInfinity; }
    Infinity PostInfinity() const { return m_PostInfinity; }

private:
    friend class OptimizedPolynomialCurve;

    // The piece between two keys as a polynomial of the time since its start.
    struct Cache {
        int index = 0;
        float startTime = kInfinity, endTime = 0;   // nothing yet
        Parts<T> coeff[4]{};

        T at(float t) const {
            const float r = t - startTime;
            Parts<T> result;
            for (size_t k = 0; k < result.size(); ++k)
                result[k] = ((coeff[0][k] * r + coeff[1][k]) * r + coeff[2][k]) * r + coeff[3][k];
            return std::bit_cast<T>(result);
        }
    };

    void InvalidateCache() { _cache = {}; }
    float firstTime() const { return m_Curve.front().time; }
    float lastTime() const { return m_Curve.back().time; }

    T EvaluateAnew(float t) const {
        if (m_Curve.empty()) return Zero<T>();
        if (m_Curve.size() == 1) return m_Curve[0].value;
        if (!std::isfinite(t)) t = firstTime();

        const bool after = t >= lastTime(), outside = after || t < firstTime();
        const Infinity rule = after ? m_PostInfinity : m_PreInfinity;
        const bool repeats = lastTime() > firstTime() && rule != Infinity::Clamp;
        if (outside && !repeats) {
            const Keyframe& end = after ? m_Curve.back() : m_Curve.front();
            _cache = {_cache.index, after ? end.time : t - 1000, after ? kInfinity : end.time, {}};
            _cache.coeff[3] = std::bit_cast<Parts<T>>(end.value);
            return end.value;
        }
        if (outside && rule == Infinity::PingPong) return EvaluateWithoutCache(t);

        const float inside = outside ? Looped(t) : t;
        int lhs = 0, rhs = 0;
        FindIndexForSampling(inside, lhs, rhs);
        _cache = CalculateCacheData(lhs, rhs, t - inside);
        return _cache.at(t);
    }

    float Looped(float t) const {
        const float span = lastTime() - firstTime(), x = t - firstTime();
        return firstTime() + (x - span * std::floor(x / span));
    }

    // Into the range of the keys.
    float WrapTime(float t) const {
        const float first = firstTime(), last = lastTime(), span = last - first;
        if (t >= first && t <= last) return t;
        const Infinity rule = t < first ? m_PreInfinity : m_PostInfinity;
        if (!(span > 0) || !std::isfinite(t) || rule == Infinity::Clamp) return t > last ? last : first;
        if (rule == Infinity::Loop) return Looped(t);
        const float x = t - first, y = x - 2 * span * std::floor(x / (2 * span)) - span;
        return first + (span - std::abs(y));
    }

    void FindIndexForSampling(float t, int& lhs, int& rhs) const {
        const int count = int(m_Curve.size());
        const auto holds = [&](int i) {
            return i >= 0 && i + 1 < count && m_Curve[size_t(i)].time <= t && t < m_Curve[size_t(i) + 1].time;
        };
        lhs = -1;
        for (const int near : {0, 1, 2, -1, -2})
            if (holds(_cache.index + near)) {
                lhs = _cache.index + near;
                break;
            }
        if (lhs < 0) {
            const auto next = std::ranges::upper_bound(m_Curve, t, {}, &Keyframe::time);
            lhs = std::max(int(next - m_Curve.begin()) - 1, 0);
        }
        rhs = std::min(lhs + 1, count - 1);
    }

    Cache CalculateCacheData(int lhs, int rhs, float timeOffset) const {
        const Keyframe &left = m_Curve[size_t(lhs)], &right = m_Curve[size_t(rhs)];
        Cache cache{lhs, left.time + timeOffset, right.time + timeOffset, {}};
        const float dx = std::max(right.time - left.time, 0.0001f);
        const auto from = std::bit_cast<Parts<T>>(left.value), to = std::bit_cast<Parts<T>>(right.value);
        const auto out = std::bit_cast<Parts<T>>(left.outSlope), in = std::bit_cast<Parts<T>>(right.inSlope);
        // A turn steps as a whole, the parts of a vector one by one.
        constexpr bool kAsOne = std::is_same_v<T, engine::Quat>;
        bool anySteps = false;
        for (size_t k = 0; k < from.size(); ++k) anySteps |= IsStepped(left, right, k);
        for (size_t k = 0; k < from.size(); ++k) {
            cache.coeff[3][k] = from[k];
            if (kAsOne ? anySteps : IsStepped(left, right, k)) continue;
            const float dy = to[k] - from[k];
            cache.coeff[0][k] = ((out[k] + in[k]) * dx - 2 * dy) / (dx * dx * dx);
            cache.coeff[1][k] = (3 * dy - 2 * out[k] * dx - in[k] * dx) / (dx * dx);
            cache.coeff[2][k] = out[k];
        }
        return cache;
    }

    mutable Cache _cache;
    std::vector<Keyframe> m_Curve;
    Infinity m_PreInfinity = Infinity::Clamp, m_PostInfinity = Infinity::Clamp;
};

// The same curve, higher or steeper, later or slower.
template <class F> void ChangeKeys(AnimationCurveTpl<float>& curve, F change) {
    auto keys = curve.GetKeys();
    for (KeyframeTpl<float>& key : keys) change(key);
    curve.SetKeys(std::move(keys));
}
inline void OffsetCurveValue(AnimationCurveTpl<float>& curve, float by) {
    ChangeKeys(curve, [by](KeyframeTpl<float>& key) { key.value += by; });
}
inline void ScaleCurveValue(AnimationCurveTpl<float>& curve, float by) {
    ChangeKeys(curve, [by](KeyframeTpl<float>& key) {
        for (float* part : {&key.value, &key.inSlope, &key.outSlope}) *part *= by;
    });
}
inline void OffsetCurveTime(AnimationCurveTpl<float>& curve, float by) {
    ChangeKeys(curve, [by](KeyframeTpl<float>& key) { key.time += by; });
}
inline void ScaleCurveTime(AnimationCurveTpl<float>& curve, float by) {
    ChangeKeys(curve, [by](KeyframeTpl<float>& key) {
        key.time *= by;
        key.inSlope /= by;
        key.outSlope /= by;
    });
}

}   // namespace ZRP
