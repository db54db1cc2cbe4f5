#pragma once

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
