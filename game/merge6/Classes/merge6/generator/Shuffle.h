#pragma once

#include "engine/time/Random.h"

#include <cstddef>
#include <random>
#include <utility>
#include <vector>

// Every order is equally likely.
template <class T> void shuffle(std::vector<T>& items, std::mt19937& engine) {
    for (size_t i = 0; i + 1 < items.size(); ++i) {
        const size_t step = std::uniform_int_distribution<size_t>(0, items.size() - 1 - i)(engine);
        if (step) std::swap(items[i], items[i + step]);
    }
}

// One of them, which leaves the list. There must be one.
inline int takeAny(std::vector<int>& items) {
    const auto chosen = items.begin() + engine::random().uniform(0, int(items.size()) - 1);
    const int item = *chosen;
    items.erase(chosen);
    return item;
}
