#pragma once

#include <xgboost/c_api.h>

#include <map>
#include <string>
#include <vector>

// The files of the folder "dynamic_ad" for a network with 31 prices, 1 to 31 dollars. Needs PkgConfig::TREES.
namespace pricemodel {

inline constexpr int kPrices = 31;

// Trains a model that has learnt: each step up to the index `dearest` fills a little less often, none above it does.
// xgboost also has the formats "ubj" and "deprecated".
inline std::string trained(int dearest, int rounds = 8, const std::string& format = "json") {
    constexpr int kColumns = 11, kRepeats = 20;
    std::vector<float> rows, labels;
    for (int index = 0; index < kPrices; ++index) {
        for (int i = 0; i < kRepeats; ++i) {
            rows.insert(rows.end(), kColumns - 1, 1);
            rows.push_back(float(index));
            labels.push_back(index <= dearest && i >= index / 3);
        }
    }
    DMatrixHandle matrix = nullptr;
    BoosterHandle booster = nullptr;
    XGDMatrixCreateFromMat_omp(rows.data(), labels.size(), kColumns, -1, &matrix, 1);
    XGDMatrixSetFloatInfo(matrix, "label", labels.data(), labels.size());
    XGBoosterCreate(&matrix, 1, &booster);
    XGBoosterSetParam(booster, "objective", "multi:softprob");
    XGBoosterSetParam(booster, "num_class", "2");
    XGBoosterSetParam(booster, "eta", "0.6");
    XGBoosterSetParam(booster, "nthread", "1");
    for (int round = 0; round < rounds; ++round) XGBoosterUpdateOneIter(booster, round, matrix);
    bst_ulong size = 0;
    const char* bytes = nullptr;
    XGBoosterSaveModelToBuffer(booster, (R"({"format":")" + format + "\"}").c_str(), &size, &bytes);
    const std::string model(bytes, size);
    XGBoosterFree(booster);
    XGDMatrixFree(matrix);
    return model;
}

// The table says that offers are spread evenly from 0 to 20 dollars. Without a model there are no models' files.
inline std::map<std::string, std::string> files(const std::string& model = "") {
    std::string prices;
    for (int i = 1; i <= kPrices; ++i)
        prices += (i > 1 ? ",\"p" : "\"p") + std::to_string(i) + "\":" + std::to_string(i);
    const std::string table = R"({"admob":{"Max_layer":3,"Parameters":{"00":[0,2,4,6,8,10,12,14,16,18,20]}}})";
    std::map<std::string, std::string> all{{"config_channel_idx.json", R"({"admob":{)" + prices + "}}"},
                                           {"config_dc.json", R"({"inter":)" + table + R"(,"video":)" + table + "}"}};
    if (model.empty()) return all;
    all["config_rc.json"] = R"({"inter":{"admob":{"All":{"ecpm_unset":3.5}}}})";
    for (const std::string name : {"banner_admob", "inter_admob", "inter_unity", "inter_ironsource"}) {
        all["xgb_" + name + ".txt"] = model;
    }
    return all;
}

// A section of the configuration whose pool has the units "f0" to "f30".
inline std::string section() {
    std::string keys;
    for (int i = 0; i < kPrices; ++i) keys += (i ? ",'f" : "'f") + std::to_string(i) + "'";
    return "{'pools':{'admob':[" + keys + "]},'pages':{'Before':{'ctrl':{},'pools':['admob']}}}";
}

}   // namespace pricemodel
