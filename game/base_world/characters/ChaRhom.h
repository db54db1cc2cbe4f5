#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_world/characters/PeoplesOrder.h"
#include "game/zyr_utils/floor/MapRhombusGrid.h"

namespace bworld {

// A person as the floor knows them: the cells that they stand on and cover. Who finds no other way walks through them.
class ChaRhom final : public zyrutils::RhombusableItem {
public:
    using Cells = std::vector<engine::Vec2>;

    // The areas count from the person's own cell.
    ChaRhom(std::string name, Cells pedestal, Cells visible);
    ~ChaRhom() { leaveFloor(); }
    ChaRhom(const ChaRhom&) = delete;
    ChaRhom& operator=(const ChaRhom&) = delete;

    // Takes the cell, and the place in the drawing order that belongs to it.
    void standOn(zyrutils::MapRhombusGrid* floor, engine::Vec2 cell, bool isFlying);
    // The cell stays theirs, to come back to.
    void leaveFloor();
    void setGridPos(engine::Vec2 cell) { _cell = cell; }            // only off the floor
    zyrutils::MapRhombusGrid* getFloor() const { return _floor; }   // null unless it stands there
    engine::Vec2 getGridPos() const { return _cell; }
    peoplesorder::Depth getDepth() const { return _depth; }
    void setDepth(peoplesorder::Depth depth) { _depth = depth; }

    int getCurZOrder() override { return _depth.z; }
    engine::Vec2 getCenterPosition() override { return _floor ? _floor->getGridCenter(_cell) : engine::Vec2(); }
    const Cells& getVisibleArea() override { return _visible; }
    const Cells& getPedestalArea() override { return _pedestal; }
    const Cells& getWalkableArea() override { return _walkable; }
    bool isCrossable() override { return true; }
    std::string getRhombusableItemName() override { return _name; }

private:
    std::string _name;
    Cells _relativePedestal, _relativeVisible;
    Cells _pedestal, _visible;
    const Cells _walkable;
    engine::RefPtr<zyrutils::MapRhombusGrid> _floor;
    engine::Vec2 _cell;
    peoplesorder::Depth _depth;
};

}   // namespace bworld
