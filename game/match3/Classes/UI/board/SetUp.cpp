// How the board view builds its level, and ends it.

#include "engine/app/Stage.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/account/CtlGameLose.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/pools/CtlGamePool.h"
#include "game/match3/Classes/rules/CtlCandyIdel.h"
#include "game/match3/Classes/rules/CtlSpawnRate.h"
#include "game/match3/Classes/tables/PieceLists.h"

#include <algorithm>
#include <utility>

using namespace engine;
using cells::board;

namespace {

// Counts the rounds in `fillByChance`. The limit ends the loop even when chance never yields a
// swap.
constexpr int kMostFills = 200;   // then the reshuffle takes over
constexpr int kSelectMarkZ = 999;

const CtlLevelData& level() {
    return *CtlLevelData::getInstance();
}

// As great as the window allows, within limits that keep small boards from looking coarse.
float scaleFor(int columns, int rows) {
    // Eight columns and eight rows give 8.5 / 8 / 1.25 = 0.85. Nine of each give about 0.76, which
    // is lifted to 0.8, and five of each give 1.36, which is cut to about 0.91. The window counts
    // only when it has room to spare: `room` reaches 1 at 678 by 1180, and below that the limits
    // alone decide.
    float scale = std::min(8.5f / float(columns), 9.5f / float(rows)) / 1.25f;
    const Size window = stage().getVisibleSize();
    const float room = std::min((window.width - 30) / 648, (window.height - 460) / 720);
    if (room > 1) scale *= room;
    return std::clamp(scale, 0.8f, 1 / 1.1f);
}

}   // namespace

void IG_TileMap::onEnter() {
    TarnixLayer::onEnter();
    // A touch that was under way when the board left may never report its end. Without this,
    // `_finger` could refuse each new touch.
    _finger = nullptr;
    initTileMap();
}

void IG_TileMap::onExit() {
    // Leaving the stage may drop the last outside reference, and the members are still needed
    // below.
    const RefPtr<Node> held(this);
    TarnixLayer::onExit();
    // The controllers are closed once, on the first exit. `_ended` also makes `canSwap` answer no
    // from here on, and since `_initialised` stays set, entering again doesn't rebuild the level.
    if (std::exchange(_ended, true)) return;
    CtlLevelEnd::getInstance()->settle();   // of a game that is closed during the bonus time
    levelpieces::end();
    CtlWinCondition::getInstance()->exit();
    CtlGameLose::getInstance()->exit();
    CtlCandyIdel::getInstance()->exit();
    CtlGameInput::getInstance()->exit();
    CtlGamePool::getInstance()->cleanLevelSpec();
    board().exit();
}

void IG_TileMap::initTileMap() {
    if (std::exchange(_initialised, true)) return;
    setVisible(false);
    CtlLevelEnd::getInstance()->init();
    CtlWinCondition::getInstance()->init();
    CtlGameLose::getInstance()->init();
    board().init();
    CtlSpawnRate::getInstance()->init();
    CtlCandyIdel::getInstance()->init();
    CtlGameInput::getInstance()->init();
    CtlMoveLimit::getInstance()->init();
    CtlGamePool::getInstance()->initWithLevelSpec();
    // Holds the input back while the board is built. The lock isn't released in this method.
    CtlGameInput::getInstance()->enableInput(false, m3::lock::kFirstStart);
    levelpieces::begin();

    // The order matters: the layout sets the used range, the tiles are then given to their cells,
    // and `initMapObj` looks those tiles up again for spawns and portals.
    layoutMap();
    initTileLayer();
    levelpieces::tilesStand();
    initCandyLayer();
    initMapObj();
    levelpieces::piecesStand();

    // The mark is optional: without its scene a piece can still be selected, since `select` checks
    // for it.
    if (Node* mark = TarnixLayer::Layer("efxSelectGrid.zyream")) {
        _selectMark = mark;
        mark->setVisible(false);
        _lyCandy->add(mark, kSelectMarkZ);
    }
    events().send(m3::event::kStartLevel);
}

// The cells that the level uses come into the middle.
void IG_TileMap::layoutMap() {
    // Crossing the limits puts each minimum at the far end, so that the first cell replaces all
    // four. This relies on the full range that the members start with, so it works for one call
    // only.
    std::swap(_minX, _maxX);
    std::swap(_minY, _maxY);
    board().eachCell([&](const CtlGrid& cell) {
        const int column = int(cell.getLogicPos().x), row = int(cell.getLogicPos().y);
        _minX = std::min(_minX, column);
        _maxX = std::max(_maxX, column);
        _minY = std::min(_minY, row);
        _maxY = std::max(_maxY, row);
    });
    // Each unused column or row on one side shifts the board by half a cell. If the last two
    // columns are unused, the first term is 2 and the board goes one whole cell to the right; two
    // unused rows at the bottom give -2, one cell down.
    board().setMergePt(Vec2(float(m3::kColumns - 1 - _minX - _maxX), float(_minY + _maxY - (m3::kRows - 1))) *
                       (m3::kCellSize / 2));
    M3GVar::_tileMapScale = scaleFor(_maxX - _minX + 1, _maxY - _minY + 1);
}

void IG_TileMap::initTileLayer() {
    board().eachCell([&](CtlGrid& cell) {
        GameTile* tile = GameTile::create();
        _lyCandy->add(tile);
        tile->tileInit(cell.getLogicPos(), level().getTileMap()[m3::indexOf(cell.getLogicPos())]);
        cell.setTile(tile);
    });
    _edge.build(_lyEdge);
}

void IG_TileMap::initCandyLayer() {
    std::vector<s_candy_mes> open;   // their colour is left to chance
    board().eachCell([&](const CtlGrid& cell) {
        const LogicPos at = cell.getLogicPos();
        const uint32_t ground = level().getTileMap()[m3::indexOf(at)];
        const s_candy_mes candy = m3::candyOfWord(at, level().getTileCandy()[m3::indexOf(at)]);
        // The ground decides before the candy word. On an iced cell the piece named by the word
        // goes inside the ice piece instead of onto the board, and on an ice box cell the word is
        // ignored.
        if (ground & m3::kIced) {
            placeCandy({at, kCandyIced, kNoColor, m3::kMoreIce.of(ground)});
            if (candy.type != kCandyNone) cell.getCandy()->initIceCandy(candy);
        } else if (ground & m3::kIceBoxed) {
            placeCandy({at, kCandyIceBox, kNoColor, m3::kIceBoxCorner.of(ground)});
        } else if (candy.type != kCandyNone) {
            // A piece that can have a colour but names none waits until the fixed pieces stand,
            // and is made in `fillByChance`.
            if (candy.color == kNoColor && m3::isListed(HASCOLOR_CANDY_ARRAY, candy.type))
                open.push_back(candy);
            else
                placeCandy(candy);
            if (m3::isSpecial(candy.type)) _initialSpecialTypes.push_back(candy.type);
        }
    });
    // On a drop level the waiting pieces aren't made here, and their cells keep the state they
    // have.
    if (!level().isDropLevel() && !open.empty()) fillByChance(open);
}

void IG_TileMap::placeCandy(const s_candy_mes& candy) {
    // The cell becomes idle only if a piece was made, so an unknown type doesn't leave an idle
    // cell with nothing in it.
    if (createCandy(candy.pos, candy.type, candy.color, candy.data)) board().setState(candy.pos, kGridIdle);
}

// Until the board offers a swap.
void IG_TileMap::fillByChance(const std::vector<s_candy_mes>& open) {
    for (int fill = 1;; ++fill) {
        for (const s_candy_mes& candy : open)
            if (CtlSpawnRate::getInstance()->spawnInitCandy(candy.pos, {candy.type, kNoColor, candy.data}))
                board().setState(candy.pos, kGridIdle);
        // Tested before anything is cleared, so the fill that ends the loop stays on the board.
        // The 200th fill stays whether it offers a swap or not.
        if (fill == kMostFills || CtlCandyIdel::getInstance()->checkHaveEffectiveCandyExchange()) return;

        // Only the pieces left to chance are taken away; the fixed ones remain for the next round.
        // Piece, pointer and state go together, because the next fill needs cells that are really
        // empty. A cell whose spawn failed has no piece to remove.
        for (const s_candy_mes& candy : open) {
            if (GameCandy* placed = board().getCandy(candy.pos)) placed->removeSelf();
            board().setCandy(candy.pos, nullptr);
            board().setState(candy.pos, kGridEmpty);
        }
    }
}

void IG_TileMap::initMapObj() {
    for (const s_spawn_tile& spawn : level().getSpawnTiles())
        if (GameTile* tile = board().getTile(m3::cellOf(spawn)))
            tile->initSpawnNd(CtlSpawnRate::getInstance()->getRuleType(spawn.rule));
    for (const s_portal& portal : level().getPortals()) {
        GameTile *entrance = board().getTile(m3::entranceOf(portal)), *exit = board().getTile(m3::exitOf(portal));
        // A portal needs two different tiles. If either end lies where no tile is, neither gets a
        // portal, so there is no half of a pair.
        if (!entrance || !exit || entrance == exit) continue;
        entrance->initPortal(portal);
        exit->initPortal(portal);
    }
}
