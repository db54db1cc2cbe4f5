/*
 * Holds the true score at once and lets the shown one catch up in ticks on the tile map. Each tick
 * updates the label and the bar, and sends an event for each star newly reached. getStar() goes by
 * the true score, so it can be ahead of the bar. init() needs the level's data and the LyGame to
 * be there.
 */
#include "game/match3/Classes/account/CtlGameScore.h"

#include "engine/sprites/ProgressNode.h"
#include "engine/text/Label.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/zyr_utils/tools/NodeTools.h"

#include <algorithm>

namespace {

constexpr char kTick[] = "SCHEDULE_KEY_UPDATE_SCORE_LABEL";
constexpr int kTicksToCatchUp = 30;

// Where the bar's start and its three stars stand, in per cent; then how far it would get at twice the last target.
constexpr float kMarks[] = {0, 27, 62, 98, 198};

}   // namespace

void CtlGameScore::init() {
    *this = {};
    const std::vector<float>& targets = CtlLevelData::getInstance()->getScoreTargets();
    // Targets beyond the third are dropped, and absent ones stay 0.
    std::copy_n(targets.begin(), std::min(targets.size(), _targets.size()), _targets.begin());

    _label = M3GVar::_lyGame->getScoreLabel();
    if (_label) _label->setString("0");
    if (engine::Sprite* fill = M3GVar::_lyGame->getSpScoreProgress()) {
        _bar = zyrutils::createQxProgressTimeFromQxSprite(fill, {{0, 0.5f}, {1, 0}, false, engine::ProgressNode::bar});
        _bar->setPercentage(0);
    }
}

void CtlGameScore::exit() {
    if (M3GVar::_IG_TileMap) M3GVar::_IG_TileMap->cancel(kTick);
}

void CtlGameScore::addScore(int score) {
    _score += score;
    // A gain of 1125 gives 1125 / 30 + 1 = 38 a tick, which takes 30 ticks. The added 1 keeps a
    // gain below 30 moving.
    _step = (_score - _shown) / kTicksToCatchUp + 1;
    if (_shown < _score && M3GVar::_IG_TileMap) M3GVar::_IG_TileMap->every(kTick, 0.01f, [this](float) { tick(); });
}

void CtlGameScore::popScoreEfx(int score, engine::Vec2, CANDY_COLOR) {
    if (score != 0) addScore(score);
}

// The first target isn't asked: a score below the second one gives 1.
int CtlGameScore::getStar() const {
    if (float(_score) >= _targets[2]) return 3;
    return float(_score) >= _targets[1] ? 2 : 1;
}

void CtlGameScore::tick() {
    _shown = std::min(_shown + _step, _score);
    // Here exit() just stops the ticking. The next addScore() starts it again.
    if (_shown == _score) exit();
    if (_label) _label->setString(std::to_string(_shown));
    updateStar();
}

void CtlGameScore::updateStar() {
    const auto shown = float(_shown);
    size_t stars = 0;
    while (stars < _targets.size() && shown >= _targets[stars]) ++stars;

    // With targets 1000, 2000 and 3000, a shown 1500 is half way from 27 to 62 and gives 27 + 17 =
    // 44 per cent. Past the last target the range runs to 6000, and the bar is full from 3060 on.
    const float from = stars > 0 ? _targets[stars - 1] : 0, to = stars < _targets.size() ? _targets[stars] : 2 * from;
    // Equal targets would divide by zero, so they count as a full part.
    const float part = to > from ? (shown - from) / (to - from) : 1;
    if (_bar)
        _bar->setPercentage(std::min(kMarks[stars] + std::floor(part * (kMarks[stars + 1] - kMarks[stars])), 100.f));
    while (_starsReached < int(stars)) engine::events().send(m3::event::kStarReach, ++_starsReached);
}
