#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

namespace {

// Chains its cell's piece, which can match but neither move nor be hit. The first hit breaks the lock instead.
class TileObjLock : public TileObj {
public:
    int getTileObjData() const override { return 1; }
    bool beat() override;
    bool playTouchAni() override;
    bool playLockIdelAni() override;
    bool stopLockIdelAni() override { return true; }   // a rattle that has begun goes to its end

private:
    void initUI(int) override;

    static constexpr char kSecondRattle[] = "playLockIdelAni_twice";
    shows::Figure* _figure = nullptr;   // a child
};

void TileObjLock::initUI(int) {
    lieAt(100);
    _figure = shows::put(shows::figure("s_tile_map_lock", "s_tile_map_lock"), this);
    _figure->play(0, "jingzhi", false);
}

bool TileObjLock::beat() {
    cancel(kSecondRattle);
    _figure->play(0, "sui", false);
    shows::sound("Play_sound_die_tile_lock_2");
    const float breaking = _figure->getAnimTime("sui");
    tile()->holdFor(breaking);
    tile()->reduceLockCount();
    CtlWinCondition::getInstance()->checkTileCondition(this, kGoalLock, getFbBeatType());
    shows::leaveAfter(this, breaking);
    return true;
}

bool TileObjLock::playTouchAni() {
    shows::sound("Play_sound_tile_map_lock");
    _figure->play(0, "dianji", false);
    return true;
}

bool TileObjLock::playLockIdelAni() {
    once(kSecondRattle, 1, [this](float) { playTouchAni(); });
    return playTouchAni();
}

}   // namespace

TileObj* make::lock() {
    return engine::createRef<TileObjLock>();
}
