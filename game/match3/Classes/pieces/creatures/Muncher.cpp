#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/CountingFigure.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/tiles/CellHold.h"
#include "game/zyr_utils/tools/Chance.h"

using namespace engine;
using shows::named;

namespace {

constexpr size_t kMostLollies = 10;
constexpr float kChewing = 5 / 12.f;

// A muncher, or one of the lollies that lie in a line in front of it. Each hit on any of them makes the muncher eat
// the farthest lolly; when it has had them all, it leaves for the goal. The muncher's figure shows the whole line.
// A lolly that two munchers face is there for both: it lies there until each has had it.
class GameCandy15 : public GameCandy {
public:
    static GameCandy15* at(LogicPos cell);   // which may be in ice
    bool isMuncher() const { return _data & 1; }
    void findGroupCandy();
    shows::Figure* takeFigure() override { return _look.figure; }

private:
    void initUI() override;
    void beatSelf() override;
    ZYR_DIR getDir() const;
    int length() const { return int(_lollies.size()) + 1; }
    void eatLolly();
    void spitCrumbs(float delay);

    CountingFigure _look;
    int _skin = 0;
    // A muncher's lollies, the nearest first, and those that have yet to eat a lolly.
    std::vector<WeakPtr<GameCandy15>> _lollies, _munchers;
};

GameCandy15* GameCandy15::at(LogicPos cell) {
    GameCandy* piece = cells::board().getCandy(cell);
    return piece ? dynamic_cast<GameCandy15*>(piece->getRecorded()) : nullptr;
}

ZYR_DIR GameCandy15::getDir() const {
    const int dir = _data >> 1 & 7;
    return dir <= kRight ? ZYR_DIR(dir) : kNoDir;
}

void GameCandy15::initUI() {
    if (!isMuncher()) return;
    constexpr const char* kSkeletons[] = {"s_candy_15_s", "s_candy_15_s", "s_candy_15_x", "s_candy_15_z",
                                          "s_candy_15_y"};
    _look = {shows::put(shows::figure(kSkeletons[getDir()], "s_candy_15"), this), "", "-"};
    _look->setSkin("0");
    _look.rest(length(), false);
    _look->setCompleted([this](Track*) { _look.rest(length(), false); });
}

void GameCandy15::findGroupCandy() {
    for (LogicPos cell = getLogicPos(); _lollies.size() < kMostLollies;) {
        cell = m3::neighbour(cell, getDir());
        GameCandy15* lolly = at(cell);
        if (!lolly || lolly->isMuncher()) break;
        lolly->_munchers.push_back(this);
        _lollies.push_back(lolly);
    }
    _look.rest(length(), false);
}

void GameCandy15::beatSelf() {
    if (!isMuncher()) {
        GameCandy15* muncher = _munchers.empty() ? nullptr : _munchers.back().get();
        if (muncher) cells::board().beat(muncher->getLogicPos(), getFbBeatType(), false);
        return;
    }
    shows::sound("Play_sound_die_candy_15");
    const bool isLast = _lollies.size() == 1;
    if (!_lollies.empty()) eatLolly();
    once("GameCandy_dead133", 0.2f, [this](float) {
        _skin = _skin == 0 ? zyrutils::randomInt(1, 3) : _skin % 3 + 1;
        _look->setSkin(named(_skin));
    });
    once("GameCandy_dead1", kChewing, [this, isLast, hold = std::make_shared<CellHold>(getLogicPos())](float) {
        if (isLast) die({.seconds = 0});
        hold->letGo();
    });
}

void GameCandy15::eatLolly() {
    _look.countDown(length());
    const RefPtr<GameCandy15> lolly = _lollies.back().get();
    _lollies.pop_back();
    if (lolly) std::erase(lolly->_munchers, this);
    if (lolly && lolly->_munchers.empty()) {
        // If it was in ice, that is empty now.
        if (GameCandy* ice = cells::board().getCandy(lolly->getLogicPos())) ice->initIceCandy({});
        lolly->leaveCell(0.25f);
        lolly->removeSelf();
    }
    spitCrumbs(0.2f);
    spitCrumbs(7 / 15.f);
}

// On the layer's own timer, for the muncher may be gone by then.
void GameCandy15::spitCrumbs(float delay) {
    Node* effects = shows::layer(shows::Layer::efx);
    if (!effects) return;
    const Vec2 mouth = cells::pointOf(getLogicPos().lerp(m3::neighbour(getLogicPos(), getDir()), 0.5f));
    effects->once(named("muncherBeat", getSerial(), "-", length(), "-", delay * 60), delay, [mouth](float) {
        shows::burst(mouth, {"pt_candy_15_s1", "pt_candy_15_s2", "pt_candy_15_s3", "pt_candy_15_s4", "pt_candy_15_s5"});
    });
}

}   // namespace

GameCandy* make::muncher() {
    return createRef<GameCandy15>();
}

void groupMunchers() {
    for (const GameCandy* piece : cells::pieces<GameCandy>())
        if (GameCandy15* muncher = GameCandy15::at(piece->getLogicPos()); muncher && muncher->isMuncher())
            muncher->findGroupCandy();
}
