#include "game/base_world/characters/ChaRhom.h"

namespace bworld {

namespace {

ChaRhom::Cells moved(ChaRhom::Cells cells, engine::Vec2 by) {
    for (engine::Vec2& cell : cells) cell = cell + by;
    return cells;
}

}   // namespace

ChaRhom::ChaRhom(std::string name, Cells pedestal, Cells visible) :
    _name(std::move(name)), _relativePedestal(std::move(pedestal)), _relativeVisible(std::move(visible)) {}

void ChaRhom::standOn(zyrutils::MapRhombusGrid* floor, engine::Vec2 cell, bool isFlying) {
    leaveFloor();
    _depth = peoplesorder::amongFurniture(*floor, cell, isFlying);
    _floor = floor;
    _cell = cell;
    _pedestal = moved(_relativePedestal, cell);
    _visible = moved(_relativeVisible, cell);
    floor->itemAdded(this);
}

void ChaRhom::leaveFloor() {
    if (_floor) _floor->itemRemoved(this);
    _floor = nullptr;
}

}   // namespace bworld
