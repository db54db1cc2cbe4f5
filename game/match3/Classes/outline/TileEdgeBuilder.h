#pragma once

#include "game/match3/Classes/outline/Game9PalacesConstruct.h"

// The frame round the cells of the board that have real ground.
class TileEdgeBuilder : public Game9PalacesConstruct {
public:
    TileEdgeBuilder() : Game9PalacesConstruct(false) {}

    using Game9PalacesConstruct::build;
    bool build(engine::Node* parent);   // false without its pictures
    static bool queryEdge(LogicPos cell, int group);

protected:
    engine::FiniteAction* fadeTo(float seconds, uint8_t opacity) const override;
};
