#include "game/match3/Classes/pieces/Frozen.h"

#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

void Frozen::freeze(const s_candy_mes& like, engine::Node* holder) {
    _piece = nullptr;
    if (like.type == kCandyNone) return;
    _piece = GameCandyFactory::createCandy(like.pos, like.type, like.color, like.data, false);
    if (!_piece) return;
    _piece->setIceAni(true);
    if (holder) holder->clear();
    shows::put(_piece.get(), holder);
}

GameCandy* Frozen::thaw(LogicPos cell) {
    const engine::RefPtr<GameCandy> piece = std::exchange(_piece, nullptr);
    engine::Node* layer = shows::layer(shows::Layer::candy);
    if (!piece || !layer) return nullptr;
    shows::put(piece.get(), layer, cells::pointOf(cell), piece->kind().z);
    piece->setIceAni(false);
    return piece;
}
