// Between the win and its panel: the board leaves, a banner plays, and the moves that are left turn into points.

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/player/CtlAudioMgr.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

#include <utility>

using namespace engine;
using zyrutils::TarnixLayer;

namespace {

constexpr int kPointsForMove = 1125;
constexpr char kCountMoves[] = "SCHEDULE_KEY_ADDMOVESCORE";

}   // namespace

void CtlWinCondition::setCaiHongWinEfx(TarnixLayer* layer) {
    _rainbow = layer;
}

void CtlWinCondition::skipBonusTime() {
    // Skipping counts only between the start of the win flow and the call for the panel. Before or
    // after that it has no effect.
    if (!_winFlowOpen || _panelCalled) return;
    // Set before showGameWinLayer(), which reads it to open the panel without a delay. The points
    // must be added before that call as well, because the panel's stars are taken from the score.
    _skip = true;
    giveUpFlightsLater();
    skipAddScore();
    showGameWinLayer();
}

// Starts two things side by side: the banner, whose end calls for the panel, and a repeating count
// on the tile map that turns moves into points. A level with a horse goal gets its own sounds and
// banner, and no skip button.
void CtlWinCondition::playBonusTime() {
    LyGame& game = *M3GVar::_lyGame;
    CtlAudioMgr& audio = *CtlAudioMgr::getInstance();
    const bool withHorse = getConditionIndex(kGoalHorse) >= 0;
    audio.stopBGM();
    if (withHorse) {
        playHorseWin();
    } else {
        audio.playEffect("Play_sound_game_win");
        game.showSkipBtn();
    }

    TarnixLayer* banner = TarnixLayer::Layer(withHorse ? "efx_BonusTime_xiaoma.zyream" : "efx_BonusTime.zyream");
    // If the banner can't be read, an empty layer takes its place, because showGameWinLayer()
    // needs a node to carry its timer and to halt.
    if (!banner) banner = createRef<TarnixLayer>();
    _bonusLayer = banner;
    game.add(banner, 1);
    Node *left = banner->getByName("left"), *right = banner->getByName("right");
    if (!withHorse && left && right) ParticleTool::playBonusTimeParticle(left, right);
    M3GVar::_IG_TileMap->doQuitAction();
    audio.playEffect(withHorse ? AUDIO_CANDY_23_LIST[2] : "Play_sound_ccb_bonus_time");
    banner->playAnim("youwin", [this](float) { showGameWinLayer(); });
    M3GVar::_IG_TileMap->every(kCountMoves, 0, [this](float) { addMoveScore(); });
}

void CtlWinCondition::playHorseWin() {
    const Vec2 middle = stage().getVisibleSize().toVec() / 2;
    // The horse and the rainbow are optional: what is missing is left out, and horseOut() is
    // called regardless.
    if (auto* horse =
            zyrutils::TarnixSpine::createWithBinaryFile("s_candy_23_jiesuan.skel", "s_candy_23_jiesuan.atlas")) {
        horse->playAnim("jiesuan");
        horse->setPosition(middle);
        M3GVar::_lyGame->add(horse, 99);
    }
    if (_rainbow) {
        _rainbow->playAnim("youwin2");
        if (Node* arch = _rainbow->getByName("nd_caihong"))
            arch->run(act::moveTo(1, arch->getParent()->toLocal(middle)));
    }
    levelpieces::horseOut();
}

// One step of the count: a move becomes 1125 points, so three moves bring 3375. At zero the
// repeating call cancels itself, also after skipAddScore() has used up the moves.
void CtlWinCondition::addMoveScore() {
    if (CtlMoveLimit::getInstance()->getMoveLimit() <= 0) return M3GVar::_IG_TileMap->cancel(kCountMoves);
    CtlGameScore::getInstance()->addScore(kPointsForMove);
    CtlMoveLimit::getInstance()->reduceMoveNumScore();
}

// Each move is worth more than the one before.
void CtlWinCondition::skipAddScore() {
    CtlMoveLimit& moves = *CtlMoveLimit::getInstance();
    // The factor starts at 0. Three moves give 0 + 1125 + 2250 = 3375, as much as counting them
    // singly, but four give 6750 instead of 4500. The loop ends only because each round takes a
    // move away.
    for (int i = 0; moves.getMoveLimit() > 0; ++i) {
        CtlGameScore::getInstance()->addScore(i * kPointsForMove);
        moves.reduceMoveNumScore();
    }
}

void CtlWinCondition::showGameWinLayer() {
    // The banner's end and a skip can both arrive here. The first one opens the panel and the
    // other is ignored.
    if (std::exchange(_panelCalled, true)) return;
    M3GVar::_lyGame->removeSkipBtn();
    // The stars are worked out when this runs, not when it is scheduled, so points added during
    // the delay still count.
    const auto open = [this](float) {
        M3GVar::_lyGame->onGameWin(CtlGameScore::getInstance()->getStar());
        _bonusLayer->haltAll();
        _bonusLayer->setVisible(false);
    };
    if (_skip)
        open(0);
    else
        _bonusLayer->once("SCHEDULE_KEY_ONCE_SHOWGAMEWINLAYER", 0.3f, open);
}
