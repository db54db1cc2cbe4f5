#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/time/Clock.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapterFactory.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"

#include <algorithm>

using engine::files;
using engine::Json;

namespace ad {

namespace {

constexpr std::string_view kSession = "ad_strategy_v5_session_num";
constexpr char kModelVersion[] = "corvane_model_version";
constexpr int kSecondsBetweenSessions = 1800;
constexpr size_t kMostPrices = 1000;

constexpr std::pair<AdShowType, const char*> kModels[] = {
    {ShowBanner, kAdmob}, {ShowInterstitial, kAdmob}, {ShowInterstitial, "unity"}, {ShowInterstitial, "ironsource"}};

std::string inFolder(const std::string& name) {
    return StrategyConfigUtils::kFolder + name;
}

std::string maxFloorKey(AdShowType showType) {
    return getAdshowTypeString(showType) + "MaxOutputFloor";
}

const Json& memberOr(const Json& object, const std::string& name, const char* otherwise) {
    return object.has(name) ? object[name] : object[otherwise];
}

// So that downloaded files hide packaged ones.
void searchWritableFolder() {
    const std::string folder = files().getWritablePath();
    const std::vector<std::string> paths = files().getSearchPaths();
    if (!folder.empty() && std::ranges::find(paths, folder) == paths.end()) files().addSearchPath(folder, true);
}

}   // namespace

StrategyConfigUtils::StrategyConfigUtils() :
    _sessionNum(engine::settings().getInt(kSession) + 1), _curModelVersion(getModelConfigVersion()) {
    searchWritableFolder();
}

// --- The files ---

std::string StrategyConfigUtils::getConfigPath(const std::string& name) {
    return files().fullPath(inFolder(name));
}

void StrategyConfigUtils::initConfigFile() {
    const std::string name = inFolder("config_channel_idx.json");
    const Json networks = readJsonFile(name);
    for (const auto& [network, units] : networks.toObject()) {
        if (units.size() > kMostPrices) {
            complain(name, "too many prices");
            continue;
        }
        std::vector<float>& prices = _prices[network] = {};
        for (const auto& [unit, price] : toPrices(units)) prices.push_back(price);
        std::ranges::sort(prices);
    }
    _dcParas = readJsonFile(inFolder("config_dc.json"));
    if (AdConfig::current()._dyPricingAlgorithm != AdStrategyType::treeModel) return;
    _rcParas = readJsonFile(inFolder("config_rc.json"));
}

std::vector<float> StrategyConfigUtils::getPriceVector(const std::string& network) const {
    const auto found = _prices.find(_prices.contains(network) ? network : kAdmob);
    return found == _prices.end() ? std::vector<float>() : found->second;
}

float StrategyConfigUtils::getPrice(const std::string& network, int index) const {
    const auto found = _prices.find(network);
    return found != _prices.end() && size_t(index) < found->second.size() ? found->second[size_t(index)] : 0;
}

Json StrategyConfigUtils::getAlgoDCParas(const std::string& network, AdShowType showType) const {
    return memberOr(_dcParas[getAdshowTypeString(showType)], network, kAdmob);
}

StrategyConfigUtils::RCParas StrategyConfigUtils::getAlgoRCParas(const std::string& network,
                                                                 AdShowType showType) const {
    const Json& countries = memberOr(_rcParas[getAdshowTypeString(showType)], network, kAdmob);
    const Json& entry = memberOr(countries, AdWorthUtils::getInstance()->_country, "All");
    RCParas paras{entry["ecpm_unset"].toFloat()};
    if (entry["ecpm_avg"].toFloat() > 0) paras.ecpmAverage = entry["ecpm_avg"].toFloat();
    return paras;
}

// --- The models ---

std::string StrategyConfigUtils::modelFile(AdShowType showType, const std::string& network) {
    return inFolder("xgb_" + getAdshowTypeString(showType) + '_' + network + ".txt");
}

bool StrategyConfigUtils::isAlgoRCAvailable() const {
    const auto exists = [](const auto& model) { return files().exists(modelFile(model.first, model.second)); };
    return files().exists(inFolder("config_rc.json")) && std::ranges::all_of(kModels, exists);
}

int StrategyConfigUtils::getModelConfigVersion() const {
    const int downloaded = CorvanePlatform::getInstance()->getIntForKey(kModelVersion, 0);
    return downloaded ? downloaded
                      : int(CorvaneAppConfig::getInstance()->getConfigLongValue("DyPricing", "model_ver", 0));
}

void StrategyConfigUtils::setModelConfigVersion(int version) {
    CorvanePlatform::getInstance()->setIntForKey(kModelVersion, version);
}

void StrategyConfigUtils::updateMaxFloor(AdShowType showType, int index) {
    if (getMaxFloor(showType) < index) CorvanePlatform::getInstance()->setIntForKey(maxFloorKey(showType), index);
}

int StrategyConfigUtils::getMaxFloor(AdShowType showType) const {
    return CorvanePlatform::getInstance()->getIntForKey(maxFloorKey(showType), 0);
}

// --- Sessions ---

void StrategyConfigUtils::onPause() {
    _lastPauseTimeStamp = engine::clock().seconds();
    engine::settings().setInt(kSession, _sessionNum);
}

void StrategyConfigUtils::onResume() {
    const int64_t pausedAt = std::exchange(_lastPauseTimeStamp, 0);
    if (!pausedAt || engine::clock().seconds() - pausedAt < kSecondsBetweenSessions) return;
    _isNewSession = true;
    engine::settings().setInt(kSession, ++_sessionNum);
}

}   // namespace ad
