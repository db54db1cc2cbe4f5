#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

namespace {

struct RoadPiece {
    const char* timeline;
    float rotation;
};

// By the side from which the road comes (none at its start), then by the side to which it goes (none at its end).
// clang-format off
constexpr RoadPiece kRoadPieces[5][5] = {
    {{"origin", 0},   {"origin", 180}, {"origin", 0},  {"origin", 90}, {"origin", -90}},
    {{"origin", 180}, {"line", 180},   {"line", 0},    {"angle", 90},  {"angle", 180}},
    {{"origin", 0},   {"line", 180},   {"line", 0},    {"angle", 0},   {"angle", -90}},
    {{"origin", 90},  {"angle", 90},   {"angle", 0},   {"line", 90},   {"line", -90}},
    {{"origin", -90}, {"angle", 180},  {"angle", -90}, {"line", 90},   {"line", -90}},
};
// clang-format on

// A cell of the road on which the horse walks to its rainbow.
class TileObjHorseRoad : public TileObj {
    void initUI(int direction) override {
        lieAt(20);
        const RoadPiece& piece = kRoadPieces[entrySide()][direction <= kRight ? direction : kNoDir];
        setRotation(piece.rotation);
        shows::put(shows::ownScene("Candy_24_di"), this)->playAnim(piece.timeline);
    }

    ZYR_DIR entrySide() const {
        for (const ZYR_DIR side : m3::kDirections) {
            const LogicPos beside = m3::neighbour(getLogicPos(), side);
            if (tileObjDataAt(beside, kHorseRoad) == m3::direction(beside, getLogicPos())) return side;
        }
        return kNoDir;
    }
};

}   // namespace

TileObj* make::horseRoad() {
    return engine::createRef<TileObjHorseRoad>();
}
