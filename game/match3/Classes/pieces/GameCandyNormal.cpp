#include "engine/actions/act.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"
#include "game/match3/Classes/pieces/CandyLook.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/zyr_utils/tools/Chance.h"

#include <cmath>

using namespace engine;
using shows::named;

namespace {

// The plain candy that fills the board. It bursts where it is matched, or flies into the special that the match makes.
class GameCandyNormal : public CandyLook {
public:
    WIN_CANDY getGoal() const override { return WIN_CANDY(kGoalFirstColor + int(getColor()) - 1); }
    bool checkMoveLight() const override { return !_hinting; }
    void playMoveLight() override { _look->playAnim(named(zyrutils::randomInt(1, kMoveLights))); }

private:
    static constexpr int kMoveLights = 3;   // timelines, named by their numbers

    void initUI() override {
        showLook("init");
        for (int light = 1; light <= kMoveLights; ++light) _look->prepareAnim(named(light));
    }
    void beatSelf() override;
    void showDeadEfx() override;
    void showMoveEfx() override;
    void showBurst(int part, shows::Layer where);
    void scatter();
};

void GameCandyNormal::beatSelf() {
    const bool isSwept = _beatEfxType == kEfxHor || _beatEfxType == kEfxVer ||
                         (_beatEfxType >= kEfxSmallCross && _beatEfxType <= kEfxBigCrossVer);
    die({.seconds = isSwept ? 1 / 3.f : 0.25f});
}

void GameCandyNormal::showDeadEfx() {
    // Where many die at once, some do so unseen.
    if (_efxLevel == kEfxAll || zyrutils::randomInt(1, 100) <= (_efxLevel == kEfxFew ? 60 : 80)) {
        showBurst(0, shows::Layer::efxDown);
        showBurst(1, shows::Layer::efxDownOne);
    }
    if (!_isGoalCounted) once("Candy_normal_piece", 0.1f, [this](float) { scatter(); });
}

void GameCandyNormal::showBurst(int part, shows::Layer where) {
    const std::string file = named("Candy_Die_1_", getColor(), "_", part, ".zyream");
    if (shows::Scene* burst = CtlGamePool::getInstance()->getCCBLayer(file, _efxLevel != kEfxAll))
        shows::playOnce(shows::put(burst, where, cells::pointOf(getLogicPos())), _isGoalCounted ? "collect" : "impact");
}

void GameCandyNormal::scatter() {
    for (const int part : {1, 2}) {
        Node* crumbs = ParticleTool::getSingleCustomParticle(named("pt_s_candy_3_", part, ".json"),
                                                             named("pt_s_candy_", getColor(), "_", part, ".png"));
        shows::put(crumbs, shows::Layer::efxUpOne, cells::pointOf(getLogicPos()));
    }
}

void GameCandyNormal::showMoveEfx() {
    const LogicPos way = _moveTarPos - getLogicPos();
    const int distance = int(std::abs(way.x) + std::abs(way.y));
    shows::Scene* scene = shows::scene(named("Candy_he_1_", getColor()));
    scene->playAnim("1");
    Node* flying =
        shows::put(shows::carrier(scene), shows::Layer::efxUpOne, cells::pointOf(getLogicPos()), 10 - distance);
    FiniteAction* move = act::moveTo(scene->getAnimTime("1"), cells::pointOf(_moveTarPos));
    flying->run(act::sequence(act::ease(Ease::backIn, move), act::removeSelf()));
}

}   // namespace

GameCandy* make::normal() {
    return createRef<GameCandyNormal>();
}
