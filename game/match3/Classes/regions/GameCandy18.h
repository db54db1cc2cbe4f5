#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

// A box with a gem, fixed in a tray with the boxes beside it. A hit takes its gem; with the last gem the tray breaks.
class GameCandy18 : public GameCandy {
public:
    int getGroupType() const { return _groupType; }     // only boxes of one type share a tray
    int getGroupIndex() const { return _groupIndex; }   // -1: in none
    void setGroupIndex(int group) { _groupIndex = group; }

    bool helps(WIN_CANDY goal) const override { return isFull() && GameCandy::helps(goal); }
    int getRecordData() const override { return _data << 1 | _groupType; }

private:
    void initUI() override;
    void beatSelf() override;
    bool isFull() const { return _data > 0; }
    void breakTrayIfEmpty();
    void breakUp();

    shows::Scene* _look = nullptr;   // a child
    int _groupType = 0, _groupIndex = -1;
};
