/*
 * Hands the base class two pictures and a test for which cells lie inside, then lets it build the
 * frame. A cell without a tile, or with a fake one, counts as outside.
 */
#include "game/match3/Classes/outline/TileEdgeBuilder.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/tiles/GameTile.h"

bool TileEdgeBuilder::build(engine::Node* parent) {
    setLayer(parent, 999);
    if (!init("img_edge_1_in.png", "img_edge_1_out.png")) return false;
    setQuery(queryEdge);
    // The base's build() without arguments, visible beside this overload through the using
    // declaration.
    build();
    return true;
}

bool TileEdgeBuilder::queryEdge(LogicPos cell, int) {
    const GameTile* tile = CtlGridMap::getInstance()->getTile(cell);
    return tile && !tile->isFakeTile();
}

engine::FiniteAction* TileEdgeBuilder::fadeTo(float seconds, uint8_t opacity) const {
    return engine::act::ease(engine::Ease::in, engine::act::fadeTo(seconds, opacity), 0.4f);
}
