/*
 * Keeps an outline up to date during play and fades its pieces by cell. The base class says which
 * pieces touch a cell, so a fade of one cell also changes the pieces it shares with its
 * neighbours. Fades go through the virtual fadeTo, where a subclass can replace the action. A
 * separate clock drives the light of flashing pieces.
 */
#include "game/match3/Classes/outline/Game9PalacesConstruct.h"

#include "engine/actions/act.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlWinCondition.h"

using namespace engine;

Game9PalacesConstruct* Game9PalacesConstruct::create(const char* inImage, const char* outImage,
                                                     bool separateDiagonals) {
    auto* builder = new Game9PalacesConstruct(separateDiagonals);
    // The result can be ignored: without both pictures the factory gives no pieces, and the
    // outline stays empty.
    builder->init(inImage, outImage);
    return builder;
}

Game9PalacesConstruct::~Game9PalacesConstruct() {
    // Ends the frame calls that show asked for; they must not outlive the builder.
    if (_flash) scheduler().cancelAll(this);
}

void Game9PalacesConstruct::reBuild() {
    if (CtlWinCondition::getInstance()->isPopGameWinLy() || CtlGameLose::getInstance()->isLost()) return;
    clear();
    build();
}

void Game9PalacesConstruct::palaceAppear(LogicPos cell, float fade, float delay) {
    const bool atOnce = fade <= 0 && delay <= 0;
    for (GamePalace* piece : piecesAt(cell)) {
        piece->haltAll();   // a piece that cells share fades once, with the last of them
        piece->setOpacity(atOnce ? 255 : 0);
        if (!atOnce) piece->run(act::sequence(act::delay(delay), fadeTo(fade, 255)));
    }
}

void Game9PalacesConstruct::palaceDissapper(LogicPos cell, float fade, float delay) {
    for (GamePalace* piece : piecesAt(cell)) {
        // Stops an appearance that is still running or waiting, which would otherwise pull the
        // opacity the other way. The pieces stay part of the outline, at opacity 0.
        piece->haltAll();
        piece->run(act::sequence(act::delay(delay), fadeTo(fade, 0)));
    }
}

void Game9PalacesConstruct::palaceInOut(LogicPos cell, float fadeIn, float fadeOut, float delay) {
    for (GamePalace* piece : piecesAt(cell)) {
        // Needed after hiddenAllPalaces, since opacity alone doesn't bring back an invisible
        // piece.
        piece->setVisible(true);
        piece->run(act::sequence(act::delay(delay), fadeTo(fadeIn, 255), fadeTo(fadeOut, 0)));
    }
}

void Game9PalacesConstruct::hiddenAllPalaces() {
    for (GamePalace* piece : allPieces()) piece->setVisible(false);
}

// The light swells and fades in a little under two seconds, and rests for eight.
void Game9PalacesConstruct::update(float seconds) {
    constexpr float kRest = 8, kPeak = 0.7f;
    _flashClock += seconds;
    // A peak other than 0 marks the rest. At 0.4 a second the fraction passes 0.7 after 1.75
    // seconds; the light then stays at 0 until about 9.75, when clock and peak start again from 0.
    if (_flashPeak != 0) {
        if (_flashClock - _flashPeak < kRest) return GamePalace::setFlashFract(0);
        _flashClock = _flashPeak = 0;
    }
    const auto fraction = float(std::fmod(_flashClock * 0.4, 1));
    if (fraction > kPeak) _flashPeak = _flashClock;
    GamePalace::setFlashFract(fraction);
}

void Game9PalacesConstruct::show(GamePalace* piece, LogicPos cell, Vec2 corner) {
    OutlineBuilder::show(piece, cell, corner);
    if (!_flash) return;
    piece->startFlashLight();
    scheduler().updateEachFrame(this, 1);
}

FiniteAction* Game9PalacesConstruct::fadeTo(float seconds, uint8_t opacity) const {
    return act::fadeTo(seconds, opacity);
}
