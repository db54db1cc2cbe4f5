#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Frozen.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/layers/LayeredCandy.h"

namespace {

// One or two layers of ice, fixed on their cell. What is frozen in them stands there when the last one breaks.
class GameCandy28 : public LayeredCandy {
public:
    GameCandy28() : LayeredCandy({"Candy_Die_28", {"impact1", "impact2", "impact2"}, "Play_sound_die_candy_10"}) {}

    void initIceCandy(const s_candy_mes& like) override { _frozen.freeze(like, _look->getByName("candyNd")); }
    GameCandy* getRecorded() override { return _frozen.get() ? _frozen.get() : this; }

private:
    void initUI() override {
        _data = _data == 1 ? 2 : 1;
        showLook("Candy_Init_28");
        _look->playAnim(shows::named("init", _data));
    }
    void lostLayer() override {
        holdCellFor(0.25f);
        _look->playAnim("2_1");
        showDeadEfx();
    }
    void lostLastLayer() override {
        die({.hide = false});
        cells::board().setCandy(getLogicPos(), _frozen.thaw(getLogicPos()));
    }

    Frozen _frozen;
};

}   // namespace

GameCandy* make::iced() {
    return engine::createRef<GameCandy28>();
}
