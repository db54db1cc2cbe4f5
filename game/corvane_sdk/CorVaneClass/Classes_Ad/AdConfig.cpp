#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"

#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/ZipReader.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleRemoteConfig.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyBundle.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/StrategyConfigUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdNatives.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/java/AdPlatformUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneAppConfig.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <optional>

using engine::Json;
using engine::settings;
using zyrAnalytics::ZyrGoogleAnalytics;
using Parameters = ZyrGoogleAnalytics::Parameters;

namespace ad {

namespace {

constexpr std::string_view kAlgorithm = "ZyrDypricingAlgoType", kRunType = "ZyrDypricingAlgoRunType";

struct MediationType {
    std::string mediation, fileName;
    bool isDynamic = false;
};

Json remoteParameter(const char* name) {
    Json value;
    zyrgoogle::ZyrGoogleRemoteConfig::getInstance()->getJson(name, value);
    return value;
}

std::optional<MediationType> _loadMediationTypeFromRemoteConfig() {
    const Json entry = remoteParameter("MediationType")[std::to_string(CorvaneSdk::getInstance()->_adTestGroup)];
    if (!entry.has("mediation") || !entry.has("file_path") || !entry.has("use_dy_pricing")) return std::nullopt;
    if (!engine::ZipReader::safeName(entry["file_path"].toText())) {
        complain("MediationType", "its file lies outside the game's folders");
        return std::nullopt;
    }
    if (!engine::files().exists(entry["file_path"].toText())) {
        complain("MediationType", "this version of the app lacks its file");
        return std::nullopt;
    }
    return MediationType{entry["mediation"].toText(), entry["file_path"].toText(), entry["use_dy_pricing"].toBool()};
}

MediationType _loadMediationTypeFromAppConfig(const AdConfig::State& now) {
    CorvaneAppConfig* app = CorvaneAppConfig::getInstance();
    const int group = CorvaneSdk::getInstance()->_adTestGroup;
    const bool isTested = app->getConfigBoolValue("ab_test", "open", false) && app->getAdTestGroup().contains(group);
    const std::string section = isTested ? "ab_test_" + std::to_string(group) : "ad_init";
    return {app->getConfigStringValue(section, "mediation", now._mediation),
            app->getConfigStringValue(section, "file_path", now._adFileName),
            app->getConfigBoolValue(section, "use_dy_pricing", now._isDynamic)};
}

void storeAlgorithm(AdStrategyType algorithm) {
    settings().setInt(kAlgorithm, int(algorithm));
}

// "b_" is what holds now, "a_" what is to come.
void noteChange(Parameters& changes, const std::string& name, const Json& before, const Json& after) {
    if (before == after) return;
    changes["b_" + name] = before;
    changes["a_" + name] = after;
}

void sendChanges(const Parameters& changes) {
    if (!changes.empty()) ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent("Remote_Updated", changes);
}

void _sendMediationTypeUpdatedEvent(const AdConfig::State& now) {
    const MediationType remote = _loadMediationTypeFromRemoteConfig().value_or(MediationType());
    Parameters changes;
    noteChange(changes, "mediation", now._mediation, remote.mediation);
    noteChange(changes, "isDynamic", now._isDynamic, remote.isDynamic);
    noteChange(changes, "filePath", now._adFileName, remote.fileName);
    sendChanges(changes);
}

void finishUpdate(const AdConfig::State& now) {
    StrategyConfigUtils* strategy = StrategyConfigUtils::getInstance();
    Parameters changes;
    noteChange(changes, "algo", int(now._dyPricingAlgorithm), settings().getInt(kAlgorithm));
    noteChange(changes, "runtype", now._dyPricingAlgoRunType, settings().getInt(kRunType));
    noteChange(changes, "model_ver", strategy->getModelCurVersion(), strategy->getModelConfigVersion());
    sendChanges(changes);
    AdUtils::shared()->remoteConfigUpdateCompleted();
}

}   // namespace

AdConfig::State& AdConfig::state() {
    return *engine::Single<State>::get();
}

void AdConfig::initAdConfig() {
    AdNatives::provide();
    if (CorvaneTool::getInstance()->getABTestRandomValue("Zyr_Ad_Static_forever", 1, 20) == 1) {
        state()._isStaticForever = true;
        state()._nowAdStrategyStr = "static_forever";
    }
    reloadAdConfig();
    state()._isCanRequest = AdPlatformUtils::canRequestAd();
    zyrgoogle::ZyrGoogleRemoteConfig::getInstance()->registeFetchCallBack(_fetchFinished);
}

void AdConfig::reloadAdConfig() {
    State& now = state();
    if (now._isStaticForever) return;
    const MediationType type = _loadMediationTypeFromRemoteConfig().value_or(_loadMediationTypeFromAppConfig(now));
    now._mediation = type.mediation;
    now._adFileName = type.fileName;
    now._isDynamic = type.isDynamic;
    _loadAdStrategy();
}

void AdConfig::_loadAdStrategy() {
    State& now = state();
    const bool wantsModel = settings().getInt(kAlgorithm, 2) == int(AdStrategyType::treeModel);
    const bool hasModel = StrategyConfigUtils::getInstance()->isAlgoRCAvailable() && wantsModel;
    now._dyPricingAlgorithm = hasModel ? AdStrategyType::treeModel : AdStrategyType::table;
    storeAlgorithm(now._dyPricingAlgorithm);

    if (settings().getInt(kRunType) == 0) settings().setInt(kRunType, CorvaneTool::getInstance()->randomInt(2, 3));
    now._dyPricingAlgoRunType = settings().getInt(kRunType);

    const std::string dynamic = (hasModel ? "dynamic_rc_" : "dynamic_dc_") + std::to_string(now._dyPricingAlgoRunType);
    now._nowAdStrategyStr = now._isDynamic ? dynamic : "static";
}

// --- The remote configuration has come ---

void AdConfig::_fetchFinished() {
    if (current()._isStaticForever) return;
    _sendMediationTypeUpdatedEvent(current());
    _updateAdLoadStrategy();
    if (!current()._isDownloading) finishUpdate(current());
}

void AdConfig::_updateAdLoadStrategy() {
    const Json all = remoteParameter("DyPricingConfig");
    const Json& entry = all[std::to_string(CorvaneSdk::getInstance()->_userGroup)];
    if (entry.has("runType")) settings().setInt(kRunType, entry["runType"].toInt());
    if (!entry.has("strategy")) return;

    StrategyConfigUtils* strategy = StrategyConfigUtils::getInstance();
    const Json& bundle = all["RCFiles"];
    const bool isNamed = bundle.has("url") && bundle.has("md5") && bundle.has("ver");
    const bool canHaveModel = all.has("RCFiles") ? isNamed : strategy->isAlgoRCAvailable();
    if (entry["strategy"].toText() == "dc" || !canHaveModel) return storeAlgorithm(AdStrategyType::table);
    storeAlgorithm(AdStrategyType::treeModel);

    const int version = bundle["ver"].toInt();
    if (!isNamed || strategy->getModelCurVersion() >= version) return;
    if (StrategyBundle::isDownLoadConfigExisting(bundle["md5"].toText())) return;
    state()._isDownloading = true;
    StrategyBundle::getInstance()->startDownloadRCConfigFile(
        bundle["url"].toText(), bundle["md5"].toText(),
        [version](bool succeeded) { configDownloadCompletedCallback(version, succeeded); });
}

void AdConfig::configDownloadCompletedCallback(int version, bool succeeded) {
    state()._isDownloading = false;
    storeAlgorithm(succeeded ? AdStrategyType::treeModel : AdStrategyType::table);
    if (succeeded) StrategyConfigUtils::getInstance()->setModelConfigVersion(version);
    finishUpdate(current());
}

}   // namespace ad
