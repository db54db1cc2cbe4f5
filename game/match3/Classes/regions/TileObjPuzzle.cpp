/*
 * Shows a puzzle frame, flies its part in and opens it when hit. beatByCandy27 marks the frame as
 * filled at take-off, sends a part and a shadow along the same path, and on landing moves the part
 * into the frame's own scene. From that mark on beat lets a hit through; before it, beat refuses.
 * The caller learns of the landing through the callback and does the hitting.
 */
#include "game/match3/Classes/regions/TileObjPuzzle.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/tiles/TileObjKinds.h"

using namespace engine;

namespace {

constexpr float kFlying = 2 / 3.f;

// A part or its shadow: it rises where it is released, and sags on its way.
Node* flyPart(shows::Scene* scene, const std::string& suffix, LogicPos from, LogicPos to, int z) {
    Node* part = shows::put(shows::carrier(scene), shows::Layer::efx, cells::pointOf(from), z);
    scene->playAnim("init" + suffix);
    // The height is negative and grows with the distance: -25 on the spot, -100 for three cells.
    FiniteAction* jump = act::jumpTo(kFlying, cells::pointOf(to), -25 * (from.distance(to) + 1), 1);
    // The flight starts when "init" has played out; beatByCandy27 adds up the same two times to
    // know when it ends.
    part->run(act::sequence(act::delay(scene->getAnimTime("init")), act::call([=] { scene->playAnim("fly" + suffix); }),
                            act::ease(Ease::inOut, jump, 1.8f)));
    return part;
}

}   // namespace

TileObjPuzzle* TileObjPuzzle::at(LogicPos cell) {
    const GameTile* tile = cells::board().getTile(cell);
    return tile ? static_cast<TileObjPuzzle*>(tile->getObjPuzzle()) : nullptr;
}

void TileObjPuzzle::initUI(int) {
    lieAt(101);
    _look = shows::put(shows::ownScene("Tile_Init_Puzzle"), this);
    _look->playAnim("init");
}

void TileObjPuzzle::initLineUI() {
    showSeams(at(m3::neighbour(getLogicPos(), kUp)), at(m3::neighbour(getLogicPos(), kLeft)));
}

void TileObjPuzzle::showSeams(bool above, bool left) {
    // A scene may lack either seam.
    if (Node* seam = _look->getByName("nd_line1")) seam->setVisible(above);
    if (Node* seam = _look->getByName("nd_line2")) seam->setVisible(left);
}

std::string TileObjPuzzle::shapeKey() const {
    std::string key;
    // The digits go clockwise from the top: a frame with neighbours only above and on the right
    // gives "1100", which picks the scene file of its part.
    for (const ZYR_DIR side : {kUp, kRight, kDown, kLeft}) key += at(m3::neighbour(getLogicPos(), side)) ? '1' : '0';
    return key;
}

void TileObjPuzzle::beatByCandy27(LogicPos from, std::function<void()> landed) {
    // A second part for the same frame is dropped, and its callback never runs.
    if (std::exchange(_hasPart, true)) return;
    _look->playAnim("init copy");
    shows::burst(cells::pointOf(from), {"pt_candy_27_1_1", "pt_candy_27_1_2"});

    const std::string file = "Tile_Fly_Puzzle_" + shapeKey();
    shows::Scene* scene = shows::ownScene(file);
    // The callback below holds these references, so the part outlives its detaching until it hangs
    // in the frame.
    const RefPtr<Node> part = flyPart(scene, "", from, getLogicPos(), 1);
    const RefPtr<Node> shadow = flyPart(shows::ownScene(file), "_s", from, getLogicPos(), 0);
    workLater(this, "part_lands", scene->getAnimTime("init") + kFlying, [=, this] {
        showSeams(false, false);
        shadow->leave();
        // What still runs on the part has to stop first, or the jump could go on moving it inside
        // its new parent.
        part->haltAll();
        part->detach();
        shows::put(part.get(), _look->getByName("nd_puzzle"));
        workLater(this, "part_landed", 0.2f, landed);
    });
}

bool TileObjPuzzle::beat() {
    if (!_hasPart) return false;
    shows::sound("Play_sound_die_candy_puzzle");
    const float opening = _look->getAnimTime("out");
    _look->playAnim("out");
    if (Node* part = _look->getByName("nd_puzzle")) part->run(act::fadeOut(7 / 12.f));
    shows::leaveAfter(this, opening);
    // The hold ends 0.45 seconds before the picture does, but lasts at least 0.1: an opening of
    // one second holds for 0.55.
    tile()->holdFor(std::max(opening - 0.45f, 0.1f));
    tile()->reduceLockCount();
    return true;
}

TileObj* make::puzzleFrame() {
    return createRef<TileObjPuzzle>();
}
