#include "game/match3/Classes/tiles/TileObj.h"

#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

#include <algorithm>

void TileObj::objInit(LogicPos cell, Type type, int data) {
    _logicPos = cell;
    _objType = type;
    setCascadeOpacityEnabled(true);
    initUI(data);
}

void TileObj::playInAni(float delay) {
    shows::fadeIn(this, delay);
}

void TileObj::playOutAni(float delay) {
    shows::fadeOut(this, delay);
}

void TileObj::lieAt(int z) {
    shows::put(this, shows::Layer::candy, cells::pointOf(_logicPos), z);
}

GameTile* TileObj::tile() const {
    return cells::board().getTile(_logicPos);
}

TileObj* TileObjFactory::creatTileObj(LogicPos cell, uint32_t bit, int data) {
    const TileObjKind* kind = std::ranges::find(kTileObjKinds, bit, &TileObjKind::bit);
    if (kind == std::end(kTileObjKinds)) return nullptr;
    TileObj* object = kind->make();
    object->objInit(cell, kind->type, data);
    return object;
}

int tileObjDataAt(LogicPos cell, TileObj::Type type) {
    if (!m3::onBoard(cell)) return -1;
    const TileObjKind* kind = std::ranges::find(kTileObjKinds, type, &TileObjKind::type);
    const uint32_t attributes = CtlLevelData::getInstance()->getTileMap()[m3::indexOf(cell)];
    return (attributes & m3::kIsCell) && (attributes & kind->bit) ? kind->data.of(attributes) : -1;
}
