#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/TreeModel.h"

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/ModelFile.h"

#include <xgboost/c_api.h>

#include <cmath>

namespace ad {

namespace {

// A plain prediction by all trees.
constexpr char kPredictConfig[] =
    R"({"type":0,"training":false,"iteration_begin":0,"iteration_end":0,"strict_shape":false})";

std::string errorIn(const char* call) {
    const std::string error = XGBGetLastError();
    return std::string("error in ") + call + ": " + error.substr(0, error.find('\n'));
}

}   // namespace

std::string TreeModel::load(engine::ByteSpan file) {
    _booster.reset();
    if (file.empty()) return "missing, empty or too large";
    if (std::string fault = modelfile::findFault(engine::asText(file)); !fault.empty()) return fault;
    BoosterHandle made = nullptr;
    if (XGBoosterCreate(nullptr, 0, &made) != 0) return errorIn("XGBoosterCreate");
    Handle booster(made, XGBoosterFree);
    if (XGBoosterLoadModelFromBuffer(made, file.data(), file.size()) != 0)
        return errorIn("XGBoosterLoadModelFromBuffer");
    if (XGBoosterSetParam(made, "nthread", "1") != 0) return errorIn("XGBoosterSetParam");
    _booster = std::move(booster);
    return {};
}

std::string TreeModel::predict(std::span<const float> rows, size_t columns, std::vector<double>& chances) const {
    const size_t count = rows.size() / columns;
    DMatrixHandle made = nullptr;
    if (XGDMatrixCreateFromMat_omp(rows.data(), count, columns, 0, &made, 1) != 0)
        return errorIn("XGDMatrixCreateFromMat");
    const Handle matrix(made, XGDMatrixFree);

    const bst_ulong* shape = nullptr;
    bst_ulong dimensions = 0;
    const float* results = nullptr;
    if (XGBoosterPredictFromDMatrix(_booster.get(), made, kPredictConfig, &shape, &dimensions, &results) != 0) {
        return errorIn("XGBoosterPredictFromDMatrix");
    }
    if (dimensions != 2 || shape[0] != count || shape[1] < 2) return "the model knows no second class";
    chances.clear();
    for (size_t row = 0; row < count; ++row) {
        chances.push_back(double(results[row * shape[1] + 1]));
        if (!std::isfinite(chances.back())) return "calculate wrong!";
    }
    return {};
}

}   // namespace ad
