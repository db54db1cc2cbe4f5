/*
 * Covers pets with layered masks and frees a pet once its rectangle is bare. The two kinds know
 * each other only through kCheckRemovePet: a mask that loses its last layer sends its cell, and
 * each pet strikes that cell off its own list. The pet whose list runs empty by it counts for the
 * goal and leaves.
 */
#include "game/match3/Classes/regions/TileObjPet.h"

#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/PieceEvents.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/LayeredTileObj.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

using engine::events;
using shows::named;

namespace {

// One cell of the quilt over the pets. Its last layer may let the one below shimmer through.
class TileObjPetMask : public LayeredTileObj {
public:
    bool hasPet() const override { return _showsPet; }

private:
    void initUI(int data) override {
        // Bit 1 lets the pet show through the last layer, bit 0 adds a second layer: 3 means two
        // layers, the lower one see-through.
        _showsPet = data & 2;
        showLayers((data & 1) + 1);
    }
    std::string frameOf(int layers) const override {
        return layers == 2 ? "tile_pet_mask2.png" : named("tile_pet_mask1_", _showsPet, ".png");
    }
    void lostLayer(int left) override {
        shows::playAt(getLogicPos(), "Tile_Die_PetMask", "impact");
        if (left == 0) events().send(m3::event::kCheckRemovePet, getLogicPos(), getFbBeatType());
    }

    bool _showsPet = false;
};

}   // namespace

void TileObjPet::initUI(int data) {
    // Bit 0 is the direction, the rest the size, at least 1: 5 gives a lying pet of size 2, four
    // cells wide and two high.
    _lies = data & 1;
    _size = std::max(data >> 1, 1);
    const int width = _lies ? 2 * _size : _size, height = _lies ? _size : 2 * _size;
    // Rows count downwards, so up is negative: for four by two the middle is 1.5 to the right and
    // 0.5 up.
    _middle = getLogicPos() + LogicPos(float(width - 1), float(1 - height)) / 2;
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < height; ++y) {
            const LogicPos cell = getLogicPos() + LogicPos(float(x), float(-y));
            // Cells without a mask are not waited for.
            if (tileObjDataAt(cell, kPetMask) >= 0) _masks.push_back(cell);
        }
    }

    shows::put(this, shows::Layer::candy, cells::pointOf(_middle), 10);
    shows::put(shows::figure("s_tile_Pet_Fly", "s_tile_Pet_Fly"), this)
        ->play(0, named("init", _lies, "_", _size), false);
    events().listen(
        m3::event::kCheckRemovePet, [this](LogicPos cell, kFbBeatType how) { maskBroke(cell, how); }, this);
}

void TileObjPet::maskBroke(LogicPos cell, kFbBeatType how) {
    // Each pet hears of each mask; a cell that isn't in its list changes nothing, even when the
    // list is empty.
    if (!std::erase(_masks, cell) || !_masks.empty()) return;
    CtlWinCondition::getInstance()->checkTileCondition(this, kGoalPet, how);
    leave();
    tile()->removeTileObj(this);
}

TileObj* make::petMask() {
    return engine::createRef<TileObjPetMask>();
}

TileObj* make::pet() {
    return engine::createRef<TileObjPet>();
}
