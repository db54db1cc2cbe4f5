#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneServerConfig.h"

#include "engine/files/Files.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConfig.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/TextTools.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvanePlatform.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <utility>

using engine::Json;

namespace {

constexpr int64_t kLargestFile = int64_t(1) << 20;

namespace parameter {
constexpr char kLevelStatisticsShare[] = "LSR";   // in thousandths of all players
constexpr char kUserStatisticsShare[] = "GTSR";
constexpr char kForcesUpdate[] = "IFU";
constexpr char kForcedPackage[] = "FUTPN";
constexpr char kPromptsBelowVersion[] = "GV";
constexpr char kPromptPackage[] = "GVPN";
}   // namespace parameter

}   // namespace

void CorvaneServerConfig::init(int adTestGroup) {
    _adTestGroup = adTestGroup;
    const std::string name = ad::AdConfig::getAdConfigFileName();
    CorvaneTool::AdLog("读取配置文件: %s", name.c_str());
    const std::string text = engine::files().size(name) <= kLargestFile ? engine::files().text(name) : "";
    CorvaneTool::AdLog("读取到配置文件:\n %s", text.c_str());
    Json::Error error;
    const Json config = Json::parse(text, &error);
    if (error.reason.empty())
        _config = config;
    else
        CorvaneTool::AdLog("no default cfg data or parse error!");
    takeParameters(_config);
    takeParameters(Json::parse(getServerConfig()));   // which the server sends once

    // Each player is drawn once in the life of the install.
    CorvaneFile* file = CorvaneFile::getInstance();
    CorvaneTool::AdLog("关卡统计用户状态:%d", file->getLevelStatisticsUserState());
    if (file->getLevelStatisticsUserState() == -1) {
        file->setLevelStatisticsUser(isDrawn(parameter::kLevelStatisticsShare, "随机关卡统计用户状态:%d,%d"));
    }
    CorvaneTool::AdLog("GT统计用户状态:%d", file->getGTStatisticsUserState());
    if (file->getGTStatisticsUserState() == -1) {
        file->setGTStatisticsUser(isDrawn(parameter::kUserStatisticsShare, "随机GT统计用户状态:%d,%d"));
    }
    forceUpdate();
}

bool CorvaneServerConfig::isDrawn(const char* shareKey, const char* logText) {
    const int share = string2Int(getParametersForKey(shareKey));
    const int draw = CorvaneTool::getInstance()->randomInt(1, 1000);
    CorvaneTool::AdLog(logText, share, draw);
    return draw <= share;
}

void CorvaneServerConfig::takeParameters(const Json& config) {
    if (!config.has("parameters")) return;
    Json::Error error;
    const Json parameters = Json::parse(config["parameters"].toText(), &error);
    if (error.reason.empty()) _parameters = parameters;
}

std::string CorvaneServerConfig::getParametersForKey(const std::string& key) const {
    return _parameters[key].toText();
}

void CorvaneServerConfig::updateJsonParameters(const std::string& text) {
    Json::Error error;
    const Json config = Json::parse(text, &error);
    if (!error.reason.empty()) return CorvaneTool::Log("更新失败，数据为nil");
    takeParameters(config);
    forceUpdate();
}

void CorvaneServerConfig::setServerConfig(const std::string& text) {
    CorvaneFile::getInstance()->setServerConfig(text);
}

std::string CorvaneServerConfig::getServerConfig() {
    return CorvaneFile::getInstance()->getServerConfig();
}

void CorvaneServerConfig::forceUpdate() {
    const std::string package = getParametersForKey(parameter::kForcedPackage);
    if (getParametersForKey(parameter::kForcesUpdate) != "1" || package.empty()) return;
    if (std::exchange(_demandedPackage, package) == package) return;
    CorvanePlatform::getInstance()->forceUpdateGame(package);
}

bool CorvaneServerConfig::isGameUpdatePrompt() {
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    return platform->getAppVersion() < string2Int(getParametersForKey(parameter::kPromptsBelowVersion)) &&
           platform->isNetworkAvailable();
}

void CorvaneServerConfig::gameUpdateToStore() {
    CorvanePlatform* platform = CorvanePlatform::getInstance();
    const std::string package = getParametersForKey(parameter::kPromptPackage);
    platform->showUpdateGameDialog(package.empty() ? platform->getPackageName() : package);
}
