#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/PieceEvents.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

namespace {

// The springboard on which a filbert's way ends.
class TileObjFilbertCollect : public TileObj {
    void initUI(int) override {
        shows::put(this, shows::Layer::marks, cells::pointOf(getLogicPos()));
        shows::Figure* figure = shows::put(shows::figure("s_candy_11_t", "s_candy_11"), this);
        figure->play(0, "in", false);
        const auto swing = [this, figure](LogicPos from) {
            if (from == getLogicPos()) figure->play(0, "jump", false);
        };
        engine::events().listen(m3::event::kCandy11Drop, swing, this);
    }
};

}   // namespace

TileObj* make::filbertExit() {
    return engine::createRef<TileObjFilbertCollect>();
}
