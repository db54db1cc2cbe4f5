#include "game/merge6/Classes/merge6/scene/merge6Main.h"

#include "engine/app/Services.h"
#include "engine/app/Stage.h"
#include "engine/audio/Audio.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneSdk.h"
#include "game/merge6/Classes/merge6/board/BoardTools.h"
#include "game/merge6/Classes/merge6/board/GoodsSheets.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/PlayRecords.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <utility>

using namespace engine;
using merge6::Merge6GameSystem;
using zyrutils::ZUVorbelLayer;
namespace function = merge6::function;
namespace variable = merge6::variable;

namespace {

constexpr int kRatingZ = 9999;
constexpr int kLongAttempt = 200;          // seconds; a restart then counts as a failure
constexpr int kAdAfterHomeAttempt = 90;    // seconds played before a restart brings an ad …
constexpr int kAdAfterStoryAttempt = 50;   // … and in mini-game and round-1 levels

corvaneSDKObj& sdk() {
    return *corvaneSDKObj::getInstance();
}
int userGroup() {
    return Merge6GameSystem::getInstance()->getUserGroup();
}

bool asksForRating(int level) {
    return level == 10 || (level > 19 && (level - 10) % 20 == 0);
}

}   // namespace

merge6Main* merge6Main::create() {
    return createRef<merge6Main>();
}

merge6Main::merge6Main() : _items(*this) {}

merge6Main::~merge6Main() {
    if (_isReplay && services()) merge6::levelState().isReplay = false;
    removeBoard();
    if (services() && !getMainLayerPointer()) board::goodssheets::unload();   // else the next level has begun
}

// --- Opening ---

bool merge6Main::startVorbelLayer(GameType type, int level) {
    _type = type;
    merge6::levelState().type = type;
    if (merge6::levelState().isSideGame())
        _level = level;
    else
        loadResAndCfg();
    merge6::playRecords().loadPreSaveData();

    _levelScene = readScene(merge6::scene::kLevel);
    if (!_levelScene) return false;
    add(_levelScene);
    _itemScripts = _levelScene->getVorbelZyrManager();
    runEntryScript();
    _items.resetItemButton(merge6Items::kAll);
    return true;
}

ZUVorbelLayer* merge6Main::readScene(std::string_view file) {
    ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(std::string(file));
    layer->registerOnNotify([level = WeakPtr<merge6Main>(this)](const Notification& notification) {
        if (const RefPtr<merge6Main> held = level.get()) held->onNotifyDevelopment(notification);
    });
    return layer->getVorbelZyrManager() ? layer : nullptr;
}

void merge6Main::runEntryScript() {
    switch (_type) {
    case kHomeLevel: return runLevelScript(std::string(function::kEnterHome));
    case kMiniGameLevel: return runLevelScript(std::string(function::kEnterMiniGame));
    case kStoryRound1Level: return runLevelScript(std::string(function::kEnterStoryRound1), goalTexts(0));
    case kStoryRound2Level: return runLevelScript(std::string(function::kEnterStoryRound2));
    }
}

merge6Main::Texts merge6Main::goalTexts(int collected) const {
    if (_level > merge6::round1::kLastSingleLevel) collected = merge6::round1::getMiniSceneLevelCounts(_level);
    return {{std::string(variable::kGoalPicture), merge6::round1::getGoalIcon(_level)},
            {std::string(variable::kCollected), std::to_string(collected)},
            {std::string(variable::kGoal), std::to_string(merge6::round1::getGoal(_level))}};
}

void merge6Main::runLevelScript(const std::string& name, const Texts& texts) {
    if (_levelScene) _levelScene->runBehaviacWhitFunName(name, {}, texts);
}

bool merge6Main::runItemScript(const std::string& name, const BoolTexts& bools, const Texts& texts) {
    return _itemScripts && !_itemScripts->runBehaviacWhitFunName(name, bools, texts).empty();
}

// --- Attempts ---

void merge6Main::startGameNode(Node* parent) {
    if (_attempt == Attempt::won) return;
    removeBoard();
    _boardParent = parent;
    if (merge6::isReplay()) return;

    merge6::setConfigByUserGroupWithLevel(userGroup(), _level, _type);
    _items.resetItemButton(merge6Items::kAll);
    createBoard();
    onLevelBegin();
    if (asksForRating(_level) && !settings().getBool(kRatedKey)) popupRatedStarLayer();
}

void merge6Main::restartGameNode() {
    const int adAfter = merge6::levelState().isSideGame() ? kAdAfterStoryAttempt : kAdAfterHomeAttempt;
    if (isShowAd() && _board && _board->getLevelIngameTime() >= adAfter) sdk().showADAfter({});
    onLevelRestart();
    removeBoard();
    createBoard();
    onLevelBegin();
}

void merge6Main::setLevelIDStartForDebugLayer(int level) {
    _level = level;
    restartGameNode();
}

void merge6Main::createBoard() {
    _attempt = Attempt::playing;
    _isReported = _isStarCollected = false;
    cancel(kLastAnimationTimer);
    _board = merge6Board::create(this, _level, levelFileName());
    Node* parent = _boardParent ? _boardParent.get() : this;
    if (!_board) return;
    parent->add(_board);
    setLevelTimeLabelString(board::timeText(_board->getRemainingTime()));
}

void merge6Main::removeBoard() {
    if (const RefPtr<merge6Board> board = std::exchange(_board, nullptr)) board->leave();
}

std::string merge6Main::levelFileName() const {
    switch (_type) {
    case kMiniGameLevel: return "mini_level" + std::to_string(_level) + ".json";
    case kStoryRound1Level: return "CG_level" + std::to_string(_level) + ".json";
    case kStoryRound2Level: return "CG2_level" + std::to_string(_level) + ".json";
    default: return "";
    }
}

// --- Reports ---

int merge6Main::getStatisticsLevel() const {
    switch (_type) {
    case kHomeLevel: return _level;
    case kMiniGameLevel:
    case kStoryRound1Level: return -_level;
    case kStoryRound2Level: return -100 - _level;
    }
    return 0;
}

void merge6Main::reportAttempt(REPLAY_STATE state) {
    if (merge6::isReplay()) return;   // somebody else's attempt
    const int group = userGroup(), level = getStatisticsLevel();
    // The level's clock runs on from the level before until there is a board.
    const int seconds = _board ? merge6::levelState().clock.getNowTimeToStart() : 0;
    const int moves = _board ? _board->getLevelMoveCount() : 0;
    if (state == REPLAY_RESTARTED && seconds >= kLongAttempt) merge6::playRecords().easing.noteFailure();
    if (std::exchange(_isReported, true)) return;   // a lost level is left or begun anew afterwards
    merge6::playRecords().countAllLevelTimeAndUpload(level, seconds);
    merge6::playRecords().saveLevelFinishRecord();

    const std::string record = OperationRecord::getInstance()->getDataStringDump();
    switch (state) {
    case REPLAY_LOST: sdk().levelFail(group, level, 0, 0, record); break;
    case REPLAY_WON: sdk().levelFinish(group, level, moves, 0, 0, 0, 0, record); break;
    case REPLAY_QUIT: sdk().levelQuit(group, level, 0, 0, record); break;
    case REPLAY_RESTARTED: sdk().levelReplay(group, level, 0, 0, record); break;
    }
    sdk().uploadScreenInfo(group, level, state, record, moves, seconds, 0, 0, 0, 0, 0, 0);
}

void merge6Main::onLevelBegin() {
    sdk().levelStart(userGroup(), getStatisticsLevel());
}

void merge6Main::onLevelRestart() {
    auto* host = Merge6GameSystem::getInstance()->getMerge6GameDelegate();
    if (host && _type == kMiniGameLevel && _attempt == Attempt::lost) host->mergeGameOnResurge();
    reportAttempt(REPLAY_RESTARTED);
}

void merge6Main::onLevelFinish() {
    reportAttempt(REPLAY_WON);
    forgetMainLayer();
}

void merge6Main::onLevelFail() {
    if (!merge6::isReplay()) merge6::playRecords().easing.noteFailure();
    reportAttempt(REPLAY_LOST);
}

void merge6Main::onLevelQuit() {
    Merge6GameSystem::getInstance()->setBusy(false);
    reportAttempt(REPLAY_QUIT);
    forgetMainLayer();
    leaveScene();
}

void merge6Main::onMiniLevelQuit() {
    // A win that waits for its last animation counts, however the level is closed.
    if (_attempt == Attempt::won && isSet(kLastAnimationTimer)) {
        cancel(kLastAnimationTimer);
        onLevelFinish();
        return bookWin(true);
    }
    if (_attempt == Attempt::won) return;
    reportAttempt(REPLAY_QUIT);
    forgetMainLayer();
}

void merge6Main::forgetMainLayer() {
    if (getMainLayerPointer() == this) setMainLayerPointer(nullptr);
}

void merge6Main::leaveScene() {
    if (std::exchange(_hasLeft, true)) return;
    if (_type != kMiniGameLevel) return stage().pop();
    // The scene is the mini-game's, and so is the tune that it plays for its levels; the next one may have begun.
    if (!getMainLayerPointer()) audio().stopAll();
    leave();
}

// --- Progress ---

void merge6Main::loadResAndCfg() {
    if (_type == kHomeLevel) _level = settings().getInt(merge6::kHomeLevelKey, 1);
    if (_type == kStoryRound2Level) _level = settings().getInt(merge6::kRound2LevelKey, 2);
}

void merge6Main::saveSystemCfg() {
    if (_type == kHomeLevel) settings().setInt(merge6::kHomeLevelKey, _level);
    if (_type == kStoryRound2Level) settings().setInt(merge6::kRound2LevelKey, _level);
}

void merge6Main::saveMBoardData() {
    if (_board) _board->saveMBoardData();
}

// --- Things around the board ---

void merge6Main::popupRatedStarLayer() {
    if (_type != kHomeLevel || _ratingPanel) return;
    _ratingPanel = readScene(merge6::scene::kRating);
    if (!_ratingPanel) return;
    add(_ratingPanel, kRatingZ);
    setBoardPaused(true);
    _ratingPanel->runBehaviacWhitFunName(std::string(function::kInitPanel));
}

void merge6Main::setBoardPaused(bool paused) {
    if (_board) _board->setGamePause(paused);
}

void merge6Main::setPrivacyPolicyButton(Node* node) {
    auto* button = dynamic_cast<zyream::ZYRNodeButton*>(node);
    _privacyButton = button;
    if (!button) return;
    changePrivacyPolicyButtonVisible();
    button->removeTarget(this);
    button->addTarget(
        this, [this](Ref*, uint32_t) { clickPrivacyPolicyButton(); }, Control::upInside);
}

void merge6Main::changePrivacyPolicyButtonVisible() {
    if (_privacyButton) _privacyButton->setVisible(CorvaneSdk::getInstance()->isPrivacySettingsButtonEnabled());
}

void merge6Main::clickPrivacyPolicyButton() {
    CorvaneSdk::getInstance()->showGDPRPrivacySettings();
}

void merge6Main::setLevelTimeLabel(Node* label) {
    if (label) _timeLabel = dynamic_cast<Label*>(label);
}

void merge6Main::setLevelTimeLabelString(std::string text) {
    if (_timeLabel) _timeLabel->setString(text);
}
