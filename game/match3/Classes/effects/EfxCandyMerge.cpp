/*
 * Puts a new special piece into a cell, holds the cell for 11/30 of a second and hangs the birth
 * scene on the piece itself.
 */
#include "game/match3/Classes/effects/EfxCandyMerge.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"

void startCandyMerge(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, bool byPlayer) {
    IG_TileMap* view = M3GVar::_IG_TileMap;
    if (!view) return;
    // Looked up before the new piece is made: a later lookup could find the new one, which would
    // then be removed.
    GameCandy* replaced = cells::board().getCandy(cell);   // where a lock has taken the match's hit
    GameCandy* special = view->createCandy(cell, type, color, 0);
    if (!special) return;
    // The old piece goes once the new one exists, so a failed creation leaves the cell as it was.
    if (replaced) replaced->removeSelf();
    if (byPlayer) special->setOpCreate();
    cells::holdFor(cell, 11 / 30.f);

    shows::sound(type == kCandyRainbow ? "Play_sound_create_candy_5" : "Play_sound_create_candy_2");
    special->playMergeAni();
    shows::Scene* birth = shows::put(shows::ownScene(shows::named("Candy_Merge_", type, "_", color)), special);
    // A scene with this node shows a second copy of the candy in it, which plays the same merge
    // animation.
    if (engine::Node* echo = birth->getByName("mergeEfx"))
        shows::put(GameCandyFactory::createCandy(cell, type, color, 0, true), echo)->playMergeAni();
    shows::playOnce(birth, "impact");
}
