#pragma once

#include "engine/base/Json.h"

#include <algorithm>
#include <array>

// How something changes over a particle's life: a number for each whole percent of it.
class LifeCurve {
public:
    LifeCurve() = default;
    // A list that is too short keeps its last number; an empty one is 0 all the time.
    explicit LifeCurve(const engine::Json& list, double factor = 1) {
        const size_t count = std::min(list.size(), _samples.size());
        for (size_t i = 0; count && i < _samples.size(); ++i)
            _samples[i] = float(list[std::min(i, count - 1)].toDouble() * factor);
    }

    float at(float percent) const { return _samples[percent > 0 ? size_t(std::min(percent, 100.f)) : 0]; }

private:
    std::array<float, 101> _samples{};
};
