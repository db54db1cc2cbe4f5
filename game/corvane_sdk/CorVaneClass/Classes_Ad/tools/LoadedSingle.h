#pragma once

#include "engine/base/Single.h"

#include <utility>

namespace ad {

// A single object whose start calls others, who may ask for it meanwhile: they find it half loaded, where a
// constructor would have them make a second one.
template <class T> T* loadedSingle(void (T::*load)()) {
    struct Holder {
        T object;
        bool isLoaded = false;
    };
    Holder* holder = engine::Single<Holder>::get();
    if (!std::exchange(holder->isLoaded, true)) (holder->object.*load)();
    return &holder->object;
}

}   // namespace ad
