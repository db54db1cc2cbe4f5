#include "game/match3/Classes/pieces/squares/SquareCandy.h"

#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/Cells.h"

using namespace engine;

namespace {

constexpr int kCoverZ = 90;   // above all pieces at rest, below a lock, curtain or puzzle

LogicPos fromAnchor(int corner) {
    constexpr LogicPos kCorners[] = {{0, 0}, {0, -1}, {1, -1}, {1, 0}};
    return kCorners[(corner - 1) & 3];
}

Node* smoke(const std::string& stem) {
    return ParticleTool::getMultiCustomParticle(stem + ".json", "pt_candy12_yan_", 64);
}

}   // namespace

void SquareCandy::splitData() {
    _corner = _data & 7;
    _data >>= 3;
}

LogicPos SquareCandy::anchorCell() const {
    return getLogicPos() - fromAnchor(_corner);
}

Vec2 SquareCandy::middle() const {
    return cells::pointOf(anchorCell()) + kMiddle;
}

SquareCandy* SquareCandy::corner(int which) const {
    auto* piece = cells::piece<SquareCandy>(anchorCell() + fromAnchor(which));
    return piece && piece->getType() == getType() && piece->_corner == which ? piece : nullptr;
}

void SquareCandy::passHitOn() {
    SquareCandy* taker = corner(kAnchor);
    if (!taker) return;
    taker->beatBySpe(_beatEfxType, _beatEfxPos);
    cells::board().beat(taker->getLogicPos(), getFbBeatType(), false);
    taker->beatBySpe(kNoEfx, {});
}

void SquareCandy::leaveSquare(float seconds) {
    for (const int which : {kUpperLeft, kUpperRight, kLowerRight}) {
        if (SquareCandy* other = corner(which)) {
            other->leaveCell(seconds);
            other->removeSelf();
        }
    }
    leaveCell(seconds);
}

// --- CoveredSquare ---

void CoveredSquare::playInAni(float delay) {
    GameCandy::playInAni(delay);
    if (_cover) shows::fadeIn(_cover->getParent(), delay);
}

void CoveredSquare::playOutAni(float delay) {
    GameCandy::playOutAni(delay);
    if (_cover) shows::fadeOut(_cover->getParent(), delay);
}

void CoveredSquare::showLook(const std::string& file) {
    _look = shows::put(shows::ownScene(file), this, kMiddle);
    _look->playAnim("init");
    _cover = shows::ownScene("Candy_Open_12");
    shows::put(shows::carrier(_cover), shows::Layer::candy, middle(), kCoverZ);
}

void CoveredSquare::uncover() {
    holdCellFor(0.25f);
    _look->playAnim("beat");
    shows::sound("Play_sound_die_candy_12_13_open");
    if (shows::Scene* cover = std::exchange(_cover, nullptr)) {
        cover->playAnim("beat");
        cover->getParent()->setLocalZ(shows::kAbovePieces + 1);
        shows::leaveAfter(cover->getParent(), cover->getAnimTime("beat"));
    }
    shows::put(smoke("pt_candy12_yan_1"), shows::Layer::candy, middle(), shows::kAbovePieces);
    shows::put(smoke("pt_candy12_yan_2"), _look);
    shows::put(smoke("pt_candy_12_yan_shang"), _look, {0, 80});
    shows::put(smoke("pt_candy_12_yan_xia"), _look, {0, -80});
    shows::put(smoke("pt_candy_12_yan_you"), _look, {80, 0});
    shows::put(smoke("pt_candy_12_yan_zuo"), _look, {-80, 0});
}

void CoveredSquare::breakUp() {
    shows::burst(middle(), {"pt_candy_12_box_1", "pt_candy_12_box_2"});
    shows::sound("Play_sound_die_candy_12_13_broken");
    _look->playAnim("out", [this](float) { removeSelf(); });
}
