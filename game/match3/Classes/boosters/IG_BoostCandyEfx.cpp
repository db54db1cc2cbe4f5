#include "game/match3/Classes/boosters/IG_BoostCandyEfx.h"

#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/records/CtlUserActRec.h"

namespace {

constexpr size_t kMostBoosters = 2;

// A plain candy that isn't locked; of any colour for `kNoColor`.
std::optional<LogicPos> randomFindCandy(CANDY_COLOR color) {
    return cells::anyOf(cells::where([color](const CtlGrid& cell) {
        const GameCandy* piece = cell.getCandy();
        return piece && !cell.isTileLock() && piece->getType() == kCandyNormal &&
               (color == kNoColor || piece->getColor() == color);
    }));
}

void useBoost(const s_boost_mes& boost, IG_TileMap& view) {
    const CANDY_TYPE type = m3::pieceOf(boost.kind);
    if (type == kCandyNone) return;
    std::optional<LogicPos> cell = randomFindCandy(boost.color);
    if (!cell) cell = randomFindCandy(kNoColor);
    if (!cell) return;

    CtlUserActRec::getInstance()->recordOneOutBoost(char(boost.kind), *cell);
    GameCandy* plain = cells::board().getCandy(*cell);
    GameCandy* special = view.createCandy(*cell, type, plain->getColor(), 0);
    plain->removeSelf();

    shows::sound("Play_sound_boost_candyChange");
    const std::string timeline = shows::named("change_candy_", type);
    shows::Scene* change = shows::put(shows::ownScene("efxChange"), shows::Layer::efx, special->getPosition());
    shows::playOnce(change, timeline);
    special->getLook()->run(change->getNodeAniByName(timeline, "aniNode", {}));
}

}   // namespace

IG_BoostCandyEfx* IG_BoostCandyEfx::create() {
    return engine::createRef<IG_BoostCandyEfx>();
}

void IG_BoostCandyEfx::onEnter() {
    Node::onEnter();
    const bool piecesDropIn = CtlLevelData::getInstance()->isDropLevel();
    if (!piecesDropIn) useBoosts();
    if (IG_TileMap* view = M3GVar::_IG_TileMap) view->startUpdate();
    if (piecesDropIn) updateEachFrame();
}

void IG_BoostCandyEfx::update(float) {
    if (cells::board().getMapState()) useBoosts();
}

void IG_BoostCandyEfx::useBoosts() {
    const std::vector<s_boost_mes>& boosts = M3GVar::_boostCandyFreeArray;
    if (IG_TileMap* view = M3GVar::_IG_TileMap)
        for (size_t i = 0; i < std::min(boosts.size(), kMostBoosters); ++i) useBoost(boosts[i], *view);
    leave();
}
