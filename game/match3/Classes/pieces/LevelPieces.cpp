#include "game/match3/Classes/pieces/LevelPieces.h"

#include "engine/base/Single.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/creatures/Horse.h"
#include "game/match3/Classes/regions/Outlines.h"
#include "game/match3/Classes/regions/Puzzles.h"

#include <algorithm>

namespace levelpieces {

namespace {

constexpr char kChestTimer[] = "play_candy25_loopAni";
constexpr int kLastMoves = 5;   // from here on all filberts that are still missing come at once

int askedFor(WIN_CANDY goal) {
    const auto& goals = CtlLevelData::getInstance()->getWinCondition();
    const auto found = std::ranges::find(goals, goal, &s_win_condition::type);
    return found == goals.end() ? 0 : found->count;
}

void forget() {
    engine::Single<LevelMemory>::end();
    engine::Single<Outlines>::end();
    engine::Single<Puzzles>::end();
    GameCandy23::setHorse(nullptr);
}

Spawn wantsFilbert(LevelMemory& level) {
    if (level.filberts.leftToCreate <= 0) return Spawn::no;
    const s_filbert_mes& rule = level.filbertRule;
    const int there = level.filberts.onBoard;
    const bool isDue = there < rule.maxExist && level.movesSinceFilbert >= rule.minStep;
    if (there >= rule.minExist && !isDue && CtlMoveLimit::getInstance()->getMoveLimit() > kLastMoves) return Spawn::no;
    level.movesSinceFilbert = 0;
    return Spawn::must;
}

// The more parts are missing, the more releasers are kept on the board.
Spawn wantsReleaser(const Allowance& releasers) {
    const int parts = releasers.leftToCreate;
    if (parts <= 0) return Spawn::no;
    const int least = parts > 20 ? 3 : parts > 13 ? 2 : 1;
    if (releasers.onBoard < least) return Spawn::must;
    return releasers.onBoard < least + 2 ? Spawn::may : Spawn::no;
}

Spawn whileLeft(const Allowance& allowance) {
    return allowance.leftToCreate > 0 ? Spawn::may : Spawn::no;
}

}   // namespace

void begin() {
    forget();
    LevelMemory& level = LevelMemory::get();
    level.filbertRule = CtlLevelData::getInstance()->getFilbertMes();
    level.filberts.leftToCreate = askedFor(kGoalFilbert);
    level.doughnuts.leftToCreate = askedFor(kGoalDoughnut);
    level.clams.leftToCreate = askedFor(kGoalClam);
    level.gems.leftToCreate = askedFor(kGoalIce);
    if (IG_TileMap* view = M3GVar::_IG_TileMap) view->every(kChestTimer, 7.5f, [](float) { showOffChests(); });
}

void tilesStand() {
    Puzzles::get().findGroups();
    hangCurtains();
    LevelMemory::get().releasers.leftToCreate = Puzzles::get().getPuzzleNum();
}

void piecesStand() {
    Outlines::get().drawHoney();
    fillIceBoxes();
    groupMunchers();
    Outlines::get().drawBoxes();
    hideCoveredPieces();
    if (GameCandy23* horse = GameCandy23::getHorse()) horse->rest();
}

void end() {
    if (IG_TileMap* view = M3GVar::_IG_TileMap) view->cancel(kChestTimer);
    forget();
}

void step() {
    if (GameCandy23* horse = GameCandy23::getHorse()) horse->checkContinueRun();
}

void countMove() {
    LevelMemory& level = LevelMemory::get();
    if (level.filberts.onBoard < level.filbertRule.maxExist) ++level.movesSinceFilbert;
}

void boardRested() {
    toggleClams();
    moveTurkeys();
}

bool isBusy() {
    const GameCandy23* horse = GameCandy23::getHorse();
    return LevelMemory::get().work > 0 || (horse && horse->hasSteps());
}

Spawn wants(CANDY_TYPE type) {
    LevelMemory& level = LevelMemory::get();
    switch (type) {
    case kCandyFilbert: return wantsFilbert(level);
    case kCandyReleaser: return wantsReleaser(level.releasers);
    case kCandyDoughnut: return whileLeft(level.doughnuts);
    case kCandyClam: return whileLeft(level.clams);
    case kCandyIceBlock: return whileLeft(level.gems);
    default: return Spawn::may;
    }
}

void showOutlines(LogicPos cell, bool appear, float fade, float delay) {
    Outlines::get().show(cell, appear, fade, delay);
    if (appear)
        Puzzles::get().palaceAppear(cell, fade, delay);
    else
        Puzzles::get().palaceDissapper(cell, fade, delay);
}

void horseOut() {
    if (GameCandy23* horse = GameCandy23::getHorse()) horse->horseOut();
}

void showLight(LogicPos cell) {
    GameTile* tile = cells::board().getTile(cell);
    if (!tile) return;
    tile->playHorseRoadLight();
    if (const ZYR_DIR dir = tile->getHorseRoadDir())
        tile->once("CtlCandy23_showLight", 7 / 30.f, [=](float) { showLight(m3::neighbour(cell, dir)); });
}

}   // namespace levelpieces
