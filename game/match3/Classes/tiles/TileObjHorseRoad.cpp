#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

namespace {

struct RoadPiece {
    const char* timeline;
    float rotation;
    bool backwards = false;   // its light comes from where the picture's road goes
};

// By the side from which the road comes (none at its start), then by the side to which it goes (none at its end).
// clang-format off
constexpr RoadPiece kRoadPieces[5][5] = {
    {{"origin", 0, true},   {"origin", 180},      {"origin", 0},      {"origin", 90},      {"origin", -90}},
    {{"origin", 180, true}, {"line", 180},        {"line", 0},        {"angle", 90, true}, {"angle", 180}},
    {{"origin", 0, true},   {"line", 180},        {"line", 0},        {"angle", 0},        {"angle", -90, true}},
    {{"origin", 90, true},  {"angle", 90},        {"angle", 0, true}, {"line", 90},        {"line", -90}},
    {{"origin", -90, true}, {"angle", 180, true}, {"angle", -90},     {"line", 90},        {"line", -90}},
};
// clang-format on

// A cell of the road on which the horse walks to its rainbow.
class TileObjHorseRoad : public TileObj {
public:
    void playHorseRoadLight() override {
        _scene->playAnim(shows::named(_piece->timeline, " copy", _piece->backwards ? " copy" : ""));
    }

private:
    void initUI(int direction) override {
        lieAt(20);
        _piece = &kRoadPieces[entrySide()][direction <= kRight ? direction : kNoDir];
        setRotation(_piece->rotation);
        _scene = shows::put(shows::ownScene("Candy_24_di"), this);
        _scene->playAnim(_piece->timeline);
    }

    ZYR_DIR entrySide() const {
        for (const ZYR_DIR side : m3::kDirections) {
            const LogicPos beside = m3::neighbour(getLogicPos(), side);
            if (tileObjDataAt(beside, kHorseRoad) == m3::direction(beside, getLogicPos())) return side;
        }
        return kNoDir;
    }

    const RoadPiece* _piece = nullptr;
    shows::Scene* _scene = nullptr;   // a child
};

}   // namespace

TileObj* make::horseRoad() {
    return engine::createRef<TileObjHorseRoad>();
}
