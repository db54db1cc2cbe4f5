/*
 * A nest covers several cells, but one of them, the anchor, holds the figures, the birds and the
 * count. A match beside any of its cells stores its colour on the anchor, and the hit that follows
 * uses it to pick the bird. That bird is handed over for its flight or sent away, and the rest
 * close up. When none is left the nest folds up and goes.
 */
#include "engine/actions/act.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/squares/SquareCandy.h"
#include "game/match3/Classes/tables/Birds.h"
#include "game/zyr_utils/tools/Chance.h"

#include <map>
#include <span>

using namespace engine;
using shows::named;

namespace {

std::span<const CANDY_COLOR> colorsOf(int birds) {
    // Whatever isn't 3 or 4 gets the five colours; initUI has limited the count to 3 to 5 before
    // it asks.
    if (birds == 3) return CANDY30_BIRD_COLORS_3;
    if (birds == 4) return CANDY30_BIRD_COLORS_4;
    return CANDY30_BIRD_COLORS_5;
}

// A nest with three to five birds. A match beside it sends the bird of its colour flying, a special any bird.
// Its data is the number of birds left.
class GameCandy30 : public SquareCandy {
public:
    shows::Figure* takeFigure() override;

private:
    void initUI() override;
    void beatSelf() override;
    bool takesHitBeside(CANDY_COLOR color) override;
    shows::Figure* addNestPart(const char* skeleton, int z);
    void addBird(CANDY_COLOR color);
    void sendOff(CANDY_COLOR color);
    void currectPos();
    void close();

    // All are children of the anchor.
    shows::Figure *_bottom = nullptr, *_top = nullptr;
    std::map<CANDY_COLOR, shows::Figure*> _birds;
    shows::Figure* _beatenBird = nullptr;   // until its flight takes it
    CANDY_COLOR _beatColor = kNoColor;
};

void GameCandy30::initUI() {
    splitData();
    // The other cells stay without figures and only pass their hits on.
    if (!isAnchor()) return;
    _data = std::clamp(_data, 3, 5);
    _bottom = addNestPart("s_candy_30_bottom", 1);
    _top = addNestPart("s_candy_30_top", 10);
    for (const CANDY_COLOR color : colorsOf(_data)) addBird(color);
}

shows::Figure* GameCandy30::addNestPart(const char* skeleton, int z) {
    shows::Figure* part = shows::put(shows::figure(skeleton, "s_candy_30"), this, kMiddle, z);
    part->play(0, "in1", true);
    return part;
}

void GameCandy30::addBird(CANDY_COLOR color) {
    // Taken before the bird is added, so the first gets seat 0. Depths run from 2 to 6 for five
    // birds, between the nest's bottom at 1 and its top at 10.
    const int seat = int(_birds.size());
    shows::Figure* bird = shows::figure(named("s_candy_30_", color), "s_candy_30", 0.65f);
    _birds[color] = shows::put(bird, this, CANDY30_BIRD_POS[_data - 1][seat], seat + 2);
    // Shared, so the callback keeps its place from one run to the next. It cycles on from a random
    // start: 1, 2, 3, then 3 % 3 + 1 = 1 again.
    const auto idle = std::make_shared<int>(zyrutils::randomInt(1, 3));
    bird->play(0, named("in", *idle), false);
    bird->setCompleted([bird, idle](Track*) { bird->play(0, named("in", *idle = *idle % 3 + 1), false); });
}

bool GameCandy30::takesHitBeside(CANDY_COLOR color) {
    auto* nest = anchor<GameCandy30>();
    // Checked before the colour is stored, so a nest that can't be hit now keeps the colour it
    // has.
    if (!nest || !cells::board().getCtlGrid(nest->getLogicPos())->canBeat()) return false;
    nest->_beatColor = color;
    return true;
}

void GameCandy30::beatSelf() {
    if (!isAnchor()) return passHitOn();
    // A plain match uses the stored colour. With an effect it is the last key of the map, so a
    // special always finds a bird while there is one.
    const CANDY_COLOR color = _beatEfxType == kNoEfx ? _beatColor : _birds.rbegin()->first;
    // A colour whose bird has already left costs nothing.
    if (!_birds.contains(color)) return;
    sendOff(color);
    if (_birds.empty()) return close();

    holdCellFor(0.25f);
    _bottom->play(0, "boom", false);
    currectPos();
}

void GameCandy30::sendOff(CANDY_COLOR color) {
    // Must come before currectPos, which picks the row of seats by the new count.
    --_data;
    _beatenBird = _birds.extract(color).mapped();
    shows::sound("Play_sound_die_candy_30");
    shows::burst(getPosition() + _beatenBird->getPosition() + Vec2(0, -30), {named("pt_candy_30_", color)});
    countGoal(true);
    // If the bird is still here after counting, nothing has taken it for a flight, so it leaves by
    // itself.
    if (shows::Figure* unwanted = takeFigure()) unwanted->leave();
}

shows::Figure* GameCandy30::takeFigure() {
    return std::exchange(_beatenBird, nullptr);
}

// The others flinch, and move together.
void GameCandy30::currectPos() {
    int seat = 0;
    for (const auto& [color, bird] : _birds) {
        bird->play(0, "boom", false);
        // Stops a move left from an earlier hit, which would pull the bird towards its old seat.
        bird->haltAll();
        // Seats are dealt anew in the order of the map: when one of five goes, the other four take
        // seats 0 to 3 of the row for four.
        bird->run(act::moveTo(0.5f, CANDY30_BIRD_POS[_data - 1][seat]));
        bird->setLocalZ(seat++ + 2);
    }
}

void GameCandy30::close() {
    shows::burst(middle(), {"pt_candy_30_01", "pt_candy_30_02"});
    _bottom->play(0, "out", false);
    _top->play(0, "out", false);
    leaveSquare(0.25f);
    // The figures stay a second longer than the square is held, so that their way out can be seen.
    once("GameCandy_dead", 1.25f, [this](float) { removeSelf(); });
}

}   // namespace

GameCandy* make::birdBlock() {
    return createRef<GameCandy30>();
}
