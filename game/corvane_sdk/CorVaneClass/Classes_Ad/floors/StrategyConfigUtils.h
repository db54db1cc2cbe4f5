#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace ad {

// What the algorithms for price floors are given from outside: the files of the folder "dynamic_ad", packaged or
// brought by StrategyBundle, and the version of the models in it. It also counts the player's sessions.
//
// Where a file says nothing of a network, what it says of "admob" holds.
class StrategyConfigUtils : public engine::Singleton<StrategyConfigUtils> {
public:
    static constexpr char kFolder[] = "dynamic_ad/";
    static std::string getConfigPath(const std::string& name);   // the whole path of a file in it

    struct RCParas {
        float ecpmUnset = 0;   // no floor lies below it
        float ecpmAverage = 1526.0057f;
    };

    StrategyConfigUtils();

    // --- The files. Algorithms copy their parameters when they are made ---
    void initConfigFile();
    void dropConfigCache() { _dcParas = _rcParas = {}; }
    std::vector<float> getPriceVector(const std::string& network) const;   // ascending
    float getPrice(const std::string& network, int index) const;           // 0 unless the network has its own
    engine::Json getAlgoDCParas(const std::string& network, AdShowType showType) const;
    RCParas getAlgoRCParas(const std::string& network, AdShowType showType) const;

    // --- The models ---
    static std::string modelFile(AdShowType showType, const std::string& network);
    bool isAlgoRCAvailable() const;
    int getModelConfigVersion() const;   // of those on the disk
    void setModelConfigVersion(int version);
    int getModelCurVersion() const { return _curModelVersion; }   // of those in use
    void updateModelCurVersion() { _curModelVersion = getModelConfigVersion(); }

    // The highest floor that was ever planned, which the Java side's store keeps.
    void updateMaxFloor(AdShowType showType, int index);
    int getMaxFloor(AdShowType showType) const;

    // --- Sessions: each launch is a new one, and so is a return after half an hour ---
    void onPause();
    void onResume();

    int _sessionNum;
    bool _isNewSession = false;   // this run has had more than one

private:
    std::map<std::string, std::vector<float>> _prices;
    engine::Json _dcParas, _rcParas;
    int _curModelVersion;
    int64_t _lastPauseTimeStamp = 0;   // 0: in the foreground
};

}   // namespace ad
