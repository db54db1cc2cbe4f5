#include "game/match3/Classes/UI/game/LyGame.h"

#include "engine/app/Stage.h"
#include "engine/text/Label.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/Members.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/UI/game/CellGoal.h"
#include "game/match3/Classes/UI/panels/LyGameTip.h"
#include "game/match3/Classes/UI/panels/LySettings.h"
#include "game/match3/Classes/UI/panels/MySwitchBtn.h"
#include "game/match3/Classes/account/CtlGameScore.h"
#include "game/match3/Classes/account/CtlLevelEnd.h"
#include "game/match3/Classes/account/CtlMoveLimit.h"
#include "game/match3/Classes/account/CtlWinCondition.h"
#include "game/match3/Classes/effects/light/CaptureNode.h"
#include "game/match3/Classes/level/CtlLevelData.h"
#include "game/match3/Classes/player/PlayerData.h"
#include "game/match3/Classes/pools/ResAsyncMgr.h"
#include "game/match3/Classes/records/CtlUserActRec.h"
#include "game/match3/Classes/tutorial/TutorialNode.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"
#include "game/zyr_utils/tools/Platform.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kFewMoves = 10;
constexpr float kUsualHeight =
    720 + 460;   // board and bar; what a window has more goes half above the board, half below
constexpr float kMoveLightInterval = 12;

// In the bar's card, for one goal and for two. More lie between the outer places, smaller.
constexpr float kOnlyGoal = -50, kFirstGoal = -150, kSecondGoal = 40;
constexpr float kHalfOfPicture = 33;

}   // namespace

LyGame* LyGame::Layer() {
    using zyrutils::screenClass;
    return zyrutils::readScreen<LyGame>(M3GVar::_isMiniGame ? "lyMiniGame.zyream" : "lyGame.zyream",
                                        {screenClass<LyGame>("LyGame"), screenClass<IG_TileMap>("IG_TileMap"),
                                         screenClass<MySwitchBtn>("MySwitchBtn"),
                                         screenClass<LySettings>("LySettings")});
}

LyGame* LyGame::create() {
    LyGame* game = createRef<LyGame>();
    game->findLayers();
    return game;
}

LyGame::LyGame() : _shakes(WexoConfig::parseShakes(WexoConfig::_shake)) {
    setTag(kTag);
    M3GVar::_lyGame = this;
    M3GVar::_IG_TileMap = nullptr;
    events().listen(
        m3::event::kStarReach, [this](int star) { onStarReach(star); }, this);
}

LyGame::~LyGame() = default;

// --- Layers ---

void LyGame::addChildToLyEfx(Node* node, int z) {
    getLyEfx()->add(node, z);
}

void LyGame::addChildToLyCol(Node* node) {
    getLyCol()->add(node);
}

CaptureNode* LyGame::getCaptureNode() const {
    return _captureNode;
}

// --- The bar ---

CellGoal* LyGame::getCellGoal(int index) const {
    return size_t(index) < _goalCells.size() ? _goalCells[size_t(index)].get() : nullptr;
}

Vec2 LyGame::getLimitPos() const {
    const Node* counter = getByName("moveLimitNd");
    return counter ? counter->toWorld({}) : toWorld({0, getContentSize().height});
}

void LyGame::updateMove() {
    TarnixLayer* counter = getCoreLayer("moveLimitNd");
    if (!counter) return;
    const int moves = CtlMoveLimit::getInstance()->getMoveLimit();
    m3::member::showNumber(*counter, "lbMoveLimit1", moves);
    m3::member::showNumber(*counter, "lbMoveLimit2", moves);
    if (moves <= kFewMoves && !CtlWinCondition::getInstance()->isGameWin()) counter->playAnim("tip");
}

void LyGame::onStarReach(int star) {
    if (TarnixLayer* mark = getCoreLayer("GameStar" + std::to_string(star))) mark->playAnim("enable");
}

void LyGame::enableSetting(bool enabled) {
    const bool ended = CtlLevelEnd::getInstance()->hasEnded();
    if (auto* settings = getMember<LySettings>("LySettings")) settings->setCanTouch(enabled && !ended);
}

void LyGame::initGoalUI() {
    Node* card = getByName("ndGoal");
    if (!card) return;
    card->clear();
    const std::vector<s_win_condition>& goals = CtlLevelData::getInstance()->getWinCondition();
    const auto count = float(goals.size());
    for (const s_win_condition& goal : goals) {
        CellGoal* cell = CellGoal::Layer(goal.type);
        const auto index = float(_goalCells.size());
        _goalCells.emplace_back(cell);
        if (!cell) continue;
        cell->initLevelGoalInfo(goal.count);
        const float room = std::min(2 / count, 1.f), scale = count > 2 ? room * 0.9f : 1;
        const float first = kFirstGoal - kHalfOfPicture * (1 - scale);
        cell->setScale(scale);
        cell->setPosition(count == 1 ? kOnlyGoal : first + (kSecondGoal - kFirstGoal) * room * index, 0);
        card->add(cell);
    }
}

// --- As a node ---

void LyGame::onNodeLoaded(Node*, zyream::NodeLoader*) {
    findLayers();
    m3::member::showNumber(*this, "lbLevel",
                           M3GVar::_isMiniGame ? CtlLevelData::getInstance()->getLvId() : M3GVar::_lvId);
    if (Node* shaking = getByName("nd_shake2")) _captureNode = CaptureNode::create(shaking);
    for (const char* inFront : {"lyWater", "LySettings"})
        if (Node* node = getByName(inFront)) add(node);
    if (auto* settings = getMember<LySettings>("LySettings")) settings->setSceneType(kSceneLevel);

    zyrutils::Platform::getInstance()->reportLog("进入游戏:gameId:" + std::to_string(M3GVar::_lvId));
    CtlUserActRec::getInstance()->levelStart();
    TutorialNode::registerFocusLayer("LyGame", this);
}

void LyGame::findLayers() {
    constexpr const char* kNames[layerCount] = {"lyEfx_down", "lyEfx_down_one", "lyEfx", "lyEfx_up_one", "lyCol"};
    if (!M3GVar::_IG_TileMap) add(IG_TileMap::create());
    for (int i = 0; i < layerCount; ++i) {
        _layers[i] = m3::member::findOrAdd(*this, kNames[i]);
        _layers[i]->setContentSize(IG_TileMap::kSize);
    }
}

void LyGame::onEnter() {
    TarnixLayer::onEnter();   // the board builds the level
    if (std::exchange(_entered, true)) {
        once("backToMap", 0, [this](float) { backToMap(); });   // its board has ended under another scene
        return;
    }
    scheduler().setTimeScale(1);   // a story may have left its own
    fitToWindow();
    updateMove();
    initGoalUI();
    CtlGameScore::getInstance()->init();
    if (const Node* shaking = getByName("nd_shake2")) _shakeRestPos = shaking->getPosition();
    every("play_move_light", kMoveLightInterval, [this](float) { startMoveLight(); });
    match3::ResAsyncMgr::getInstance()->onGameOnEnter();

    Node* settings = getByName("LySettings");
    if (settings && PlayerData::getInstance()->getMaxLevel() == 1) settings->setVisible(false);
    // A mini-game has no loading screen for the tip to wait for: its board plays already.
    enableSetting(M3GVar::_isMiniGame);
    if (M3GVar::_isMiniGame && CtlWinCondition::getInstance()->getConditionIndex(kGoalFilbert) >= 0) {
        waterInit();   // which else comes with the tip
        waterPlayAniUp();
    }
    if (M3GVar::_isMiniGame || !getByName("ndGoal")) return;
    if (Node* tip = LyGameTip::Layer())
        add(tip);
    else
        M3GVar::_IG_TileMap->lyGameTipFinish();
}

void LyGame::onExit() {
    const RefPtr<Node> held(this);
    stopLoopAudio();
    TarnixLayer::onExit();
    CtlGameScore::getInstance()->exit();
    events().send(m3::event::kTutorialFinish);
    CtlTutorial::getInstance()->carriedCell.reset();   // also when no step is open to hear that
}

void LyGame::fitToWindow() {
    const Rect window = stage().getVisibleRect(), safe = stage().getSafeArea();
    Node* board = M3GVar::_IG_TileMap;
    board->setPositionY(board->getPositionY() + std::max(window.size.height - kUsualHeight, 0.f) / 2);
    board->setScale(M3GVar::_tileMapScale);
    for (Node* layer : _layers) {
        layer->setPosition(board->getPosition());
        layer->setScale(M3GVar::_tileMapScale);
    }
    if (Node* bar = getByName("nd_top")) bar->setPosition(0, safe.origin.y + safe.size.height - window.size.height);
}
