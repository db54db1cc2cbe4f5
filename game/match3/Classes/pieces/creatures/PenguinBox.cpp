/*
 * A hit moves a crate's lid from closed to opening, and a quarter of a second later it is either
 * open at once, if empty, or waits for a hop to be found for its penguin. The penguin leaves its
 * crate for the candy layer, and the lid counts as open when it lands. Each crate that gets there
 * looks at all the crates on the board, and the one that finds them all open starts the breaking
 * of the whole set.
 */
#include "engine/actions/act.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Hop.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/creatures/GameCandyFilbert.h"
#include "game/zyr_utils/tools/Chance.h"

#include <algorithm>

using namespace engine;
using shows::named;

namespace {

// A fixed crate that a hit opens. If there is a penguin in it, it jumps out onto the board. Open crates stay in the way
// until the level's last one has opened; then all break.
class GameCandy9 : public GameCandy {
public:
    bool helps(WIN_CANDY goal) const override { return goal == kGoalFilbert && _lid == Lid::closed; }
    // Bit 0 is the penguin and bit 1 a lid that is no longer closed, as initUI reads them: 1 is a
    // closed crate with a penguin, 2 an open, empty one.
    int getRecordData() const override { return (_lid == Lid::closed ? 0 : 2) | (_penguin ? 1 : 0); }
    void playTouchAni() override;

private:
    enum class Lid { closed, opening, open };   // it is opening until its penguin has landed

    void initUI() override;
    void beatSelf() override;
    void play(const std::string& animation, bool loop = false);
    void releasePenguin(const std::optional<Hop>& hop);
    void opened();
    void breakUp();

    // Children, from the back to the front.
    shows::Figure* _back = nullptr;
    GameCandyFilbert* _penguin = nullptr;
    shows::Figure* _front = nullptr;
    Lid _lid = Lid::closed;
    int _openLook = 1;
};

void GameCandy9::initUI() {
    _back = shows::put(shows::figure("s_candy_9_2", "s_candy_11"), this);
    if (_data & 1) {
        GameCandy* penguin = GameCandyFactory::createCandy(getLogicPos(), kCandyFilbert, kNoColor, 0, false);
        _penguin = shows::put(static_cast<GameCandyFilbert*>(penguin), this);
        _penguin->setScale(0.82f);
        _penguin->lockInit();
    }
    _front = shows::put(shows::figure("s_candy_9_1", "s_candy_11"), this);
    _front->setSkin(_penguin ? "you" : "wu");
    // The opening and the touch of an open crate both run once, then settle into the open loop.
    // The front figure alone reports the end, since play() starts both figures together.
    _front->setCompleted([this](Track* track) {
        const std::string& ended = track->getAnimationName();
        if (ended.starts_with("guan_kai") || ended.starts_with("kai_dian")) play(named("kai_normal", _openLook), true);
    });

    // Drawn once per crate, so that its opening, rest, touch and breaking animations all belong to
    // the same look.
    _openLook = zyrutils::randomInt(1, 2);
    if (_data & 2) _lid = Lid::open;
    play(_lid == Lid::open ? named("kai_normal", _openLook) : "guan_normal", true);
}

void GameCandy9::play(const std::string& animation, bool loop) {
    _front->play(0, animation, loop);
    _back->play(0, animation, loop);
}

void GameCandy9::playTouchAni() {
    if (_lid == Lid::closed) {
        play("guan_dian");
        if (_penguin) _penguin->playLockTouchAni();
        return;
    }
    shows::sound("Play_sound_play_moveOk");
    play(named("kai_dian", _openLook));
}

void GameCandy9::beatSelf() {
    // Further hits while it is opening or open do nothing, so the penguin is released once.
    if (_lid != Lid::closed) return;
    _lid = Lid::opening;
    shows::sound("Play_sound_die_candy_10");
    holdCellFor(0.25f);
    dead();
    play(named("guan_kai", _openLook));
    workLater(this, "GameCandy_dead1", 0.25f, [this] {
        if (!_penguin) return opened();
        Hop::whenFree(this, *_penguin, [this](const std::optional<Hop>& hop) { releasePenguin(hop); });
    });
}

void GameCandy9::releasePenguin(const std::optional<Hop>& hop) {
    // The crate gives up its pointer first, so from here on it records itself as empty.
    GameCandyFilbert* penguin = std::exchange(_penguin, nullptr);
    // Without a hop the penguin is dropped, but the crate must still open, or the others would
    // wait for it forever.
    if (!hop) {
        penguin->removeSelf();
        return opened();
    }
    const ZYR_DIR dir = hop->to.x > hop->from.x ? kRight : kLeft;
    shows::playAt(getLogicPos(), "Candy_Die_9", dir == kRight ? "impact_right" : "impact_left");
    shows::put(penguin, shows::Layer::candy, getPosition(), kind().z + 1)->jumpAniStart(dir);
    // The crate is held weakly because it may be gone before the penguin lands. The penguin grows
    // from its 0.82 in the crate to full size on the way.
    hop->start(penguin, act::scaleTo(0.2f, 1), [penguin, dir, box = WeakPtr(this)] {
        penguin->jumpAniEnd(dir);
        if (box) box->opened();
    });
}

void GameCandy9::opened() {
    _lid = Lid::open;
    const std::vector<GameCandy9*> boxes = cells::pieces<GameCandy9>();
    // An opening lid doesn't count: with two crates open and a third whose penguin is still in the
    // air, nothing breaks until it lands.
    if (!std::ranges::all_of(boxes, [](const GameCandy9* box) { return box->_lid == Lid::open; })) return;
    for (GameCandy9* box : boxes) box->breakUp();
}

void GameCandy9::breakUp() {
    play(named("kai_sui", _openLook));
    leaveCell(0.25f);
    once("GameCandy_collect", 0.25f, [this](float) { removeSelf(); });
}

}   // namespace

GameCandy* make::penguinBox() {
    return createRef<GameCandy9>();
}
