/*
 * Runs a box from its packed data to the end of its tray. A hit empties the box and, a little
 * later, looks at all boxes with the same group index; once none is full they break up together
 * and their outline is rebuilt. The group index has to be set from outside before that.
 */
#include "game/match3/Classes/regions/GameCandy18.h"

#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/regions/Outlines.h"

#include <algorithm>

void GameCandy18::initUI() {
    // Bit 0 is the type and bit 1 the gem: 3 means type 1 with a gem. The type must be read before
    // the data is overwritten.
    _groupType = _data & 1;
    _data = _data >> 1 & 1;
    _look = shows::put(shows::ownScene("Candy_Init_18"), this);
    _look->playAnim(shows::named("init_", _data));
    if (isFull()) LevelMemory::get().gems.admit(_allowance);
}

void GameCandy18::beatSelf() {
    if (!isFull()) return;
    _data = 0;
    _look->playAnim("init_0");
    shows::sound("Play_sound_die_candy_17_18_show");
    dead();
    workLater(this, "GameCandy_dead", 0.1f, [this] { breakTrayIfEmpty(); });
}

void GameCandy18::breakTrayIfEmpty() {
    std::vector<GameCandy18*> tray = cells::pieces<GameCandy18>();
    std::erase_if(tray, [this](const GameCandy18* box) { return box->_groupIndex != _groupIndex; });
    // Boxes without a group all share -1 and would otherwise pass for one tray.
    if (_groupIndex < 0 || tray.empty() || std::ranges::any_of(tray, &GameCandy18::isFull)) return;

    shows::sound("Play_sound_die_candy_18_box");
    for (GameCandy18* box : tray) box->breakUp();
    Outlines::get().boxesBroke(_groupIndex);
}

void GameCandy18::breakUp() {
    shows::burst(getPosition(), {"pt_candy_18_p_1", "pt_candy_18_p_2"});
    leaveCell(0.2f);
    once("removeSelf", 0.2f, [this](float) { _look->playAnim("out", [this](float) { removeSelf(); }); });
}

GameCandy* make::box() {
    return engine::createRef<GameCandy18>();
}
