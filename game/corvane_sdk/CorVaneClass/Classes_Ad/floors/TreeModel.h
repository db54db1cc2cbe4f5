#pragma once

#include "engine/base/Bytes.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace ad {

// A trained model of boosted trees that sorts rows of numbers into two classes; xgboost runs it. A load may take all
// cores for a moment, a prediction only the caller's thread. Both answer what went wrong, "" when nothing did.
class TreeModel {
public:
    // The old model is gone in any case.
    std::string load(engine::ByteSpan file);
    bool isReady() const { return _booster != nullptr; }

    // For each row, how likely the second class is. A 0 in a row counts as missing.
    std::string predict(std::span<const float> rows, size_t columns, std::vector<double>& chances) const;

private:
    using Handle = std::unique_ptr<void, int (*)(void*)>;

    Handle _booster{nullptr, nullptr};
};

}   // namespace ad
