/*
 * Records how a level ended and passes that on to the player's data, the statistics and the SDK.
 * end() comes first and books a win at once, while settle() later books the score or the loss and
 * sends the report. Each takes effect once in a level, and a mini-game gets neither bookings nor
 * reports.
 */
#include "game/match3/Classes/account/CtlLevelEnd.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"

#include <utility>

namespace {

M3Sdk::Report reportOf(kM3LevelEndType how) {
    switch (how) {
    case kM3LevelWon: return M3Sdk::Report::finish;
    case kM3LevelLost: return M3Sdk::Report::fail;
    case kM3LevelRestarted: return M3Sdk::Report::replay;
    default: return M3Sdk::Report::quit;
    }
}

}   // namespace

bool CtlLevelEnd::end(kM3LevelEndType how) {
    // The first end stands, so quitting after a win can't turn it into something else.
    if (_how) return false;
    _how = how;
    if (M3GVar::_lyGame) M3GVar::_lyGame->enableSetting(false);
    if (M3GVar::_isMiniGame) return true;   // its start wasn't told either

    if (how == kM3LevelWon) {
        PlayerData& player = *PlayerData::getInstance();
        // Both are read before bookWin() can change them. The win panel needs the old values.
        _maxLevelBefore = player.getMaxLevel();
        _starsBefore = player.getStars();
        // Now, and not when the panel says so: whoever leaves during the bonus time has won all the same.
        player.bookWin(M3GVar::_lvId);
    }
    M3LevelEventStatisticalCenter::getInstance()->m3LevelEnd(how);
    return true;
}

void CtlLevelEnd::settle() {
    // The order matters: a call before any end returns without using up _settled.
    if (!_how || std::exchange(_settled, true) || M3GVar::_isMiniGame) return;
    if (_how == kM3LevelWon) {
        ++M3GVar::_passLv;
        PlayerData::getInstance()->bookScore(M3GVar::_lvId, CtlGameScore::getInstance()->getScore());
    } else if (_how == kM3LevelLost) {
        PlayerData::getInstance()->bookLoss(M3GVar::_lvId);
    }
    M3Sdk::getInstance()->reportLevel(reportOf(*_how));
}
