#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/LayeredTileObj.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

namespace {

// Each of its layers counts for the goal.
class TileObjPaper : public LayeredTileObj {
public:
    int getBeatScore() const override { return 100; }

private:
    void initUI(int data) override { showLayers(data + 1); }
    std::string frameOf(int layers) const override { return shows::named("tile_map_paper", layers, ".png"); }
    void lostLayer(int) override {
        shows::playAt(getLogicPos(), "Tile_Die_Paper", "impact");
        CtlWinCondition::getInstance()->checkTileCondition(this, kGoalPaper, getFbBeatType());
    }
};

}   // namespace

TileObj* make::paper() {
    return engine::createRef<TileObjPaper>();
}
