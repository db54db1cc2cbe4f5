#include "game/match3/Classes/UI/board/IG_TileMap.h"

#include "engine/actions/act.h"
#include "engine/render/ShapeNode.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/game/LyGame.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/boosters/IG_BoostCandyEfx.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelPieces.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/records/CtlLevelRecord.h"
#include "game/match3/Classes/statistics/M3LevelEventStatisticalCenter.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <utility>

using namespace engine;
using cells::board;

namespace {

constexpr float kFade = 0.5f;
constexpr float kInPerCell = 0.1f, kOutPerCell = 0.15f;   // the board comes and goes as a wave

}   // namespace

IG_TileMap* IG_TileMap::create() {
    IG_TileMap* view = createRef<IG_TileMap>();
    view->onNodeLoaded(view, nullptr);
    return view;
}

IG_TileMap* IG_TileMap::Layer() {
    return zyrutils::readScreen<IG_TileMap>("IG_TileMap.zyream", {zyrutils::screenClass<IG_TileMap>("IG_TileMap")});
}

IG_TileMap::IG_TileMap() {
    M3GVar::_IG_TileMap = this;
}

// --- From start to end ---

void IG_TileMap::lyGameTipFinish() {
    if (std::exchange(_tipFinished, true)) return;
    if (LyGame* game = M3GVar::_lyGame) {
        game->playAnim(
            "in", [game](float) { game->enableSetting(true); }, "fsdxxxx");
        game->waterPlayAniUp();
    }
    once("IG_TileMap_lyGameTipFinish", doInAction(), [this](float) {
        showBoost();
        events().send(m3::event::kTipOut);
    });
}

float IG_TileMap::doInAction() {
    setVisible(true);
    select({});
    if (M3GVar::_captureScreen) return 0;

    const LogicPos centre(float((_minX + _maxX) / 2), float((_minY + _maxY) / 2));
    float latest = 0;
    board().eachCell([&](const CtlGrid& cell) {
        const float delay = centre.distance(cell.getLogicPos()) * kInPerCell;
        latest = std::max(latest, delay);
        if (GameCandy* candy = cell.getCandy()) candy->playInAni(delay);
        cell.getTile()->playInAni(delay, kFade);
        showOutlines(cell.getLogicPos(), true, kFade, delay);
    });
    shows::fadeIn(getTileBg(), latest / 2, latest / 2 + kFade);   // never a bare slab
    return latest;
}

void IG_TileMap::drawTileMap() {
    setVisible(true);
    select({});
    if (M3GVar::_captureScreen) return;
    board().eachCell([&](const CtlGrid& cell) {
        cell.getTile()->playInAni(0, kFade);
        showOutlines(cell.getLogicPos(), true, 0, 0);
    });
}

void IG_TileMap::showBoost() {
    if (M3GVar::_boostCandyFreeArray.empty()) return startUpdate();
    for (const s_boost_mes& boost : M3GVar::_boostCandyFreeArray)
        m3::specialStatistics().appendInitialSpecialCandyInfo(m3::pieceOf(boost.kind));

    LyGame& game = *M3GVar::_lyGame;
    Node* gift = IG_BoostCandyEfx::create();
    gift->setPosition(game.getLyEfx()->toLocal(toWorld(getContentSize().toVec() / 2)));
    game.addChildToLyEfx(gift, shows::kGifts);
}

void IG_TileMap::startUpdate() {
    for (const CANDY_TYPE type : std::exchange(_initialSpecialTypes, {}))
        m3::specialStatistics().appendInitialSpecialCandyInfo(type);
    updateEachFrame();
    CtlGameInput::getInstance()->enableInput(true, m3::lock::kFirstStart);
}

float IG_TileMap::doQuitAction() {
    select({});
    float latest = 0;
    board().eachCell([&](const CtlGrid& cell) {
        const float delay = _targetCell.distance(cell.getLogicPos()) * kOutPerCell;
        latest = std::max(latest, delay);
        if (GameCandy* candy = cell.getCandy()) candy->playOutAni(delay);
        cell.getTile()->playOutAni(delay);
        showOutlines(cell.getLogicPos(), false, kFade, delay);
    });
    getTileBg()->run(act::ease(Ease::out, act::fadeOut(latest + kFade / 2), 2));
    return latest;
}

void IG_TileMap::recordLevelStatus() {
    CtlLevelRecord::getInstance()->recordLevel();
}

void IG_TileMap::showOutlines(LogicPos cell, bool appear, float fade, float delay) {
    if (appear)
        _edge.palaceAppear(cell, fade, delay);
    else
        _edge.palaceDissapper(cell, fade, delay);
    levelpieces::showOutlines(cell, appear, fade, delay);
}

// --- For pieces and effects ---

GameCandy* IG_TileMap::createCandy(LogicPos cell, CANDY_TYPE type, CANDY_COLOR color, int data) {
    GameCandy* candy = GameCandyFactory::createCandy(cell, type, color, data, false);
    if (!candy) return nullptr;
    board().setCandy(cell, candy);
    candy->setPosition(board().getGridPosition(cell));
    _lyCandy->add(candy);
    return candy;
}

void IG_TileMap::addChildToLyCandy(Node* node, int z) {
    _lyCandy->add(node, z);
}

void IG_TileMap::playEfxInLogicPos(const std::string& file, const std::string& timeline, LogicPos cell) {
    TarnixLayer* effect = M3GVar::_lyGame ? TarnixLayer::Layer(file) : nullptr;
    if (!effect) return;
    effect->setPosition(board().getGridPosition(cell));
    M3GVar::_lyGame->addChildToLyEfx(effect, shows::kHits);
    effect->playAnimAndRemoveSelf(timeline);
}

ShapeNode* IG_TileMap::getTileBg() {
    if (!_tileBg) {
        _tileBg = ShapeNode::create(2);
        _lyEdge->add(_tileBg);
    }
    return _tileBg;
}

Vec2 IG_TileMap::getCenterPos() const {
    return cellInWorld(LogicPos(float(_minX + _maxX), float(_minY + _maxY)) / 2);
}

Vec2 IG_TileMap::cellInWorld(LogicPos cell) const {
    return _lyCandy->toWorld(board().getGridPosition(cell));
}

Rect IG_TileMap::getCandyRect(LogicPos cell) const {
    const Size size(m3::kCellSize, m3::kCellSize);
    return {board().getGridPosition(cell) - size.toVec() / 2, size};
}

// --- As a node ---

void IG_TileMap::onNodeLoaded(Node*, zyream::NodeLoader*) {
    findLayers();
    listenToTouches();
}

void IG_TileMap::findLayers() {
    _lyEdge = m3::member::findOrAdd(*this, "lyEdge");
    _lyCandy = m3::member::findOrAdd(*this, "lyCandy");
    _lyStaticObj = m3::member::findOrAdd(*this, "lyStaticObj");
    _lyTouch = m3::member::findOrAdd(*this, "lyTouch");
    for (Node* layer : {static_cast<Node*>(this), _lyEdge, _lyCandy, _lyStaticObj, _lyTouch})
        layer->setContentSize(kSize);
}

void IG_TileMap::update(float seconds) {
    if (!_ended) board().update(seconds);
}
