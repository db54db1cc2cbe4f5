// What clears rows and columns: a striped candy, two of them, and one with a bomb.

#include "game/match3/Classes/effects/Effects.h"
#include "game/match3/Classes/effects/EfxSweep.h"
#include "game/match3/Classes/effects/light/ParticleTool.h"

using namespace engine;

namespace {

// A pair slides together first.
constexpr float kPairSweeps = 0.2f, kPairShows = 0.25f;

// One row or one column. _efxType chooses between them and is read in start, so it has to be set
// before that.
class EfxCandyLine : public EfxSweep {
public:
    using EfxSweep::start;
    void start(LogicPos cell, CANDY_COLOR color) override;
};

// A row and a column.
class EfxCandySmallCross : public EfxSweep {
public:
    using EfxSweep::start;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;
};

// Three rows or three columns.
class EfxCandyBigCross : public EfxSweep {
public:
    using EfxSweep::start;
    void start(const s_candy_mes& first, const s_candy_mes& second) override;

private:
    void blast(shows::Scene* band, CANDY_COLOR color);
};

// The picture and the hits run side by side on separate clocks. finishAniAfter clears the scenes
// after the animation, while EfxSweep::step frees the cells and lowers the counter once the arms
// are off the board.
void EfxCandyLine::start(LogicPos cell, CANDY_COLOR color) {
    const bool isRow = _efxType == kEfxHor;
    placeAt(cell, color);
    shows::sound("Play_sound_die_candy_2");
    shows::Scene* line = showLine(isRow ? kCandyHor : kCandyVer, color);
    // Shake, dust and the end all count from here. If "in" took 0.2 s, the shake would come at 0.2
    // s and the dust at 0.2 + 1/15, about 0.27 s. Without "in" the opening is 0.
    const float opening = options.flyWithCandyX ? 0 : line->getAnimTime("in");
    line->playAnim(options.flyWithCandyX ? "in copy" : "in");   // which runs on into the other
    raiseDust(line, color, opening);
    once("shake", opening, [isRow](float) { shows::shake(isRow ? kShakeHor : kShakeVer); });
    finishAniAfter(opening + line->getAnimTime("in copy"), [this] { clearScenes(); });
    startSweep({.horizontal = isRow, .vertical = !isRow, .pushesAtOnce = false});
}

// The hits are set going at 0.2 s and the lines appear at 0.25 s, both while the effect keeps the
// cells it took with the pair.
void EfxCandySmallCross::start(const s_candy_mes& first, const s_candy_mes& second) {
    takePair(first, second);
    options.level = kEfxSome;
    shows::shake(kShakeSmallCross);
    shows::sound("Play_sound_die_candy_2x3");
    showPair("efxCrush_L_move3", first, second);
    once("sweep", kPairSweeps, [this](float) { startSweep({.horizontal = true, .vertical = true}); });
    once("show", kPairShows, [=, this](float) {
        float seconds = 0;
        // The column takes the first candy's colour and the row the second's, whichever way their
        // own stripes ran.
        for (const auto& [stripes, color] : {std::pair{kCandyVer, first.color}, {kCandyHor, second.color}}) {
            shows::Scene* line = showLine(stripes, color);
            line->playAnim("in copy");
            raiseDust(line, color, 0);
            // The second pass overwrites the first, so the row's animation decides when both lines
            // are cleared.
            seconds = line->getAnimTime("in copy");
        }
        finishAniAfter(seconds, [this] { clearScenes(); });
    });
}

void EfxCandyBigCross::start(const s_candy_mes& first, const s_candy_mes& second) {
    const bool isRows = _efxType == kEfxBigCrossHor;
    // The pair may come in either order. With the striped candy second, its colour is still the
    // one used.
    const CANDY_COLOR color = m3::isStriped(first.type) ? first.color : second.color;
    takePair(first, second);
    options.level = kEfxSome;
    shows::shake(isRows ? kShakeBigCrossHor : kShakeBigCrossVer);
    // This scene is up from the start and stays, so that blast can carry on with the same one
    // after the pair has met.
    shows::Scene* band =
        shows::put(shows::scene(shows::named("efxCrush_L_Cross_", isRows ? "Hor" : "Ver", color)), this);
    band->playAnim("in");
    showPair("efxCrush_L_move3", first, second);
    // With beside = 1, a horizontal sweep from row 4 hits rows 3, 4 and 5 and pushes aside the
    // pieces in rows 2 and 6.
    once("sweep", kPairSweeps,
         [=, this](float) { startSweep({.horizontal = isRows, .vertical = !isRows, .beside = 1}); });
    once("show", kPairShows, [=, this](float) { blast(band, color); });
}

void EfxCandyBigCross::blast(shows::Scene* band, CANDY_COLOR color) {
    band->playAnim("blast");
    // Six holders, "tou1" to "tou6", get dust. They go through dustHolder so that clearScenes can
    // empty them later.
    band->once("dust", kDustDelay, [=, this](float) {
        for (int end = 1; end <= 6; ++end) ParticleTool::playBigHVParticle(dustHolder(band, end), color);
    });
    finishAniAfter(band->getAnimTime("blast"), [this] { clearScenes(); });
}

}   // namespace

EfxCandyDie* make::lineEffect() {
    return createRef<EfxCandyLine>();
}

EfxCandyDie* make::smallCrossEffect() {
    return createRef<EfxCandySmallCross>();
}

// Rows or columns again depend on _efxType, which start and the sweep's shape follow.
EfxCandyDie* make::bigCrossEffect() {
    return createRef<EfxCandyBigCross>();
}
