#include "game/match3/Classes/M3Sdk.h"

#include "game/corvane_sdk/CorVaneClass/Analytics/ZyrGoogleAnalytics.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/zyr_utils/tools/Platform.h"

namespace {

constexpr char kFirstEnds[] = "Before", kLaterEnds[] = "After";
constexpr int kFirstLevelWithAds = 6, kEndsOfFirstKind = 3;

void report(M3Sdk::Report what) {
    CorvaneLevelStatistics& statistics = *CorvaneLevelStatistics::getInstance();
    const int type = M3GVar::_levelType, level = M3GVar::_lvId;
    const int moves = CtlMoveLimit::getInstance()->getUseMoveLimit();
    const auto upload = [&](REPLAY_STATE state) {
        const int seconds = CtlMoveLimit::getInstance()->getPlayTime();
        statistics.statistics_uploadReplay(type, level, state, "", moves, seconds, 0, 0, 0, 0, 0, 0);
    };
    const auto log = [&](const char* text) {
        zyrutils::Platform::getInstance()->reportLog(text + std::to_string(level));
    };

    switch (what) {
    case M3Sdk::Report::start: return statistics.levelStart_statistics(type, level);
    case M3Sdk::Report::finish:
        statistics.levelFinish_statistics(type, level, moves, CtlGameScore::getInstance()->getScore(), 0, 0, 0, "");
        return upload(REPLAY_WON);
    case M3Sdk::Report::fail:
        statistics.levelFail_statistics(type, level, 0, 0, "");
        upload(REPLAY_LOST);
        return log("游戏失败:gameId:");
    case M3Sdk::Report::quit: statistics.levelQuit_statistics(type, level, 0, 0, ""); break;
    case M3Sdk::Report::replay: statistics.levelReplay_statistics(type, level, 0, 0, ""); break;
    }
    upload(REPLAY_QUIT);
    log("主动退出游戏:gameId:");
}

}   // namespace

M3Sdk::M3Sdk() {
    using ad::AdUtils;
    hasVideo = [](const std::string& page) { return AdUtils::shared()->adUtilsVideo->hasVideo(page); };
    showVideo = [](const std::string& page, const Done& rewarded, const Done& closed) {
        AdUtils::shared()->adUtilsVideo->showVideo(page, rewarded, closed);
    };
    isInterstitialReady = [](const std::string& page) { return AdUtils::shared()->adUtilsInterstitial->isReady(page); };
    showInterstitial = [](const std::string& page, const Done& closed) {
        AdUtils::shared()->adUtilsInterstitial->show(page, closed);
    };
    reportLevel = report;
    sendEvent = [](const std::string& name, const Parameters& parameters) {
        zyrAnalytics::ZyrGoogleAnalytics::getInstance()->onZyrANACustomEvent(name, parameters);
    };
}

void M3Sdk::showGameOverAd() {
    if (PlayerData::getInstance()->getMaxLevel() < kFirstLevelWithAds) return;
    if (M3GVar::_gameOverCount >= kEndsOfFirstKind) return showInterstitial(kLaterEnds, [] {});
    if (isInterstitialReady(kFirstEnds)) ++M3GVar::_gameOverCount;
    showInterstitial(kFirstEnds, [] {});
}
