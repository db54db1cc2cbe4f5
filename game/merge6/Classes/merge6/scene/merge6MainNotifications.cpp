// What the scripts of the level's scene files tell, and how the level answers.

#include "engine/app/Stage.h"
#include "engine/files/Settings.h"
#include "engine/nodes/Scene.h"
#include "game/corvane_sdk/CorVaneClass/Privacy/CorvanePrivacy.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"
#include "game/merge6/Classes/merge6/board/merge6Board.h"
#include "game/merge6/Classes/merge6/config/SceneNames.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "game/merge6/Classes/merge6/scene/MergeGameWinLayer.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"
#include "game/merge6/Classes/merge6/scene/merge6Main.h"
#include "game/merge6/Classes/merge6/state/LevelState.h"
#include "game/merge6/Classes/merge6/state/Round1.h"

#include <utility>

using namespace engine;
using merge6::Merge6GameSystem;
using merge6::Relive;
namespace function = merge6::function;
namespace notify = merge6::notify;
namespace variable = merge6::variable;

namespace {

constexpr float kRatingLeaves = 0.6f;

}   // namespace

void merge6Main::onNotifyDevelopment(const Notification& notification) {
    static constexpr zyrutils::Answer<merge6Main> kAnswers[] = {
        {notify::kLoadGame, &merge6Main::onLoadGame},
        {notify::kRestart, &merge6Main::onRestart},
        {notify::kPause, &merge6Main::onPause},
        {notify::kResume, &merge6Main::onResume},
        {notify::kMayLeave, &merge6Main::onMayLeave},
        {notify::kQuit, &merge6Main::onQuit},
        {notify::kQuitMiniGame, &merge6Main::onQuit},
        {notify::kFail, &merge6Main::onFail},
        {notify::kCollectStar, &merge6Main::onCollectStar},
        {notify::kTimeRelive, &merge6Main::onRelive},
        {notify::kStepRelive, &merge6Main::onRelive},
        {notify::kRefreshRelive, &merge6Main::onRelive},
        {notify::kTimeAdded, &merge6Main::onTimeAdded},
        {notify::kUpdateLevelNumber, &merge6Main::onShowLevelNumber},
        {notify::kTimeLabel, &merge6Main::onTimeLabel},
        {notify::kPrivacyButton, &merge6Main::onPrivacyButton},
        {notify::kPrivacyDetailsTapped, &merge6Main::onPrivacyDetails},
        {notify::kFeedbackTapped, &merge6Main::onFeedbackTapped},
        {notify::kSubmitTapped, &merge6Main::onSubmitTapped},
        {notify::kPanelClosed, &merge6Main::closeRatingPanel},
    };
    if (!_sounds.onNotification(notification) && !zyrutils::answer(*this, kAnswers, notification))
        offerToItems(notification);
}

void merge6Main::onLoadGame(const Notification& notification) {
    startGameNode(notification.node);
    changePrivacyPolicyButtonVisible();
}

void merge6Main::onRestart() {
    // A second tap finds a board that nobody has touched yet.
    const bool isFresh = _attempt == Attempt::playing && _board && !_board->isLevelOver() && !_board->getGamePause() &&
                         _board->getLevelMoveCount() == 0 && _board->getLevelIngameTime() == 0;
    if (!canLeave() || merge6::isReplay() || isFresh) return;
    restartGameNode();
    if (_type == kStoryRound1Level)
        runLevelScript(std::string(function::kGoalBarGrows),
                       goalTexts(merge6TilesGen::getInstance()->levelCollectCount));
}

void merge6Main::onPause(const Notification& notification) {
    if (_attempt != Attempt::playing) return (void)notification.keepAnswer();   // the end is about to show
    setBoardPaused(true);
    if (notification.node) notification.node->setVisible(false);
}

void merge6Main::onResume() {
    setBoardPaused(false);
}

bool merge6Main::canLeave() const {
    return _attempt != Attempt::won && !_hasLeft && !isWatchingVideo();
}

void merge6Main::onMayLeave(const Notification& notification) {
    if (!canLeave()) (void)notification.keepAnswer();
}

void merge6Main::onQuit() {
    if (canLeave()) onLevelQuit();
}

void merge6Main::onFail() {
    if (!canLeave() || _attempt == Attempt::lost) return;
    _attempt = Attempt::lost;
    openOverAdCall();
    onLevelFail();
}

void merge6Main::onCollectStar() {
    if (std::exchange(_isStarCollected, true)) return;
    switch (_type) {
    case kMiniGameLevel: return leaveScene();
    case kStoryRound1Level: {
        Scene* next = Scene::create();
        leaveScene();
        merge6::round1::setMiniSceneLevel(_level + 1);
        const int step = merge6::round1::getSceneStep(_level + 1);
        if (Merge6GameSystem::getInstance()->createMerge6GameForIntro1(next, step, "")) stage().push(next);
        return;
    }
    default: showWinPanel();
    }
}

void merge6Main::showWinPanel() {
    MergeGameWinLayer* panel = MergeGameWinLayer::Layer();
    if (!panel) return leaveScene();   // the player isn't held in a level that is over
    if (_type == kHomeLevel) panel->initGameWin(kStarsPerWin);
    add(panel);
    panel->setVisible(true);
    panel->playAnimIn();
}

void merge6Main::onRelive(const Notification& notification) {
    if (_attempt != Attempt::playing || isWatchingVideo()) return;
    const std::string& name = notification.notifyName;
    const bool addsTime = name == notify::kTimeRelive;
    const std::string placement = addsTime ? merge6::kReliveTimeVideo : merge6::kReliveRefreshVideo;
    const auto answer = [name, scripts = WeakPtr<Manager>(notification.vorbelManager)](std::string_view how) {
        if (const RefPtr<Manager> held = scripts.get()) held->runBehaviacWhitFunName(name + std::string(how));
    };
    if (!isHaveVideo(placement)) return answer(function::kNoVideo);

    const Relive relive = addsTime                      ? Relive::addTime
                          : name == notify::kStepRelive ? Relive::takeMovesBack
                                                        : Relive::dealAgain;
    watchVideo(
        placement,
        [level = WeakPtr<merge6Main>(this), answer, relive] {
            const RefPtr<merge6Main> held = level.get();
            if (!held) return;
            answer(function::kSuccess);
            // For more time the scene plays something first, and then tells.
            if (relive != Relive::addTime && held->_board) held->_board->reliveGameStart(relive);
        },
        [answer] { answer(function::kFailure); });
}

void merge6Main::onTimeAdded() {
    if (_board && _attempt == Attempt::playing) _board->reliveGameStart(Relive::addTime);
}

void merge6Main::onShowLevelNumber(const Notification& notification) {
    const std::string number = merge6::isReplay() ? "" : std::to_string(_level);   // a record has its own
    notification.vorbelManager->runBehaviacWhitFunName(std::string(function::kShowLevelNumber), {},
                                                       {{std::string(variable::kLevelNumber), number}});
}

void merge6Main::onTimeLabel(const Notification& notification) {
    setLevelTimeLabel(notification.node);
}

void merge6Main::onPrivacyButton(const Notification& notification) {
    setPrivacyPolicyButton(notification.node);
}

void merge6Main::onPrivacyDetails() {
    CorvaneTool::getInstance()->openAddress(androidPrivacyUrl);
}

void merge6Main::onFeedbackTapped() {
    corvaneSDKObj::getInstance()->sendFeedbackEmail();
    settings().setBool(kRatedKey, true);
}

void merge6Main::onSubmitTapped() {
    corvaneSDKObj::getInstance()->showMyAppMarket();
    settings().setBool(kRatedKey, true);
}

void merge6Main::closeRatingPanel() {
    setBoardPaused(false);
    once("merge6Main::vorbelNotifyFunRatedStar-out", kRatingLeaves, [this](float) {
        if (_ratingPanel) _ratingPanel->leave();
        _ratingPanel = nullptr;
    });
}

void merge6Main::offerToItems(const Notification& notification) {
    if (merge6::isReplay()) return;   // the viewer's own are safe
    // The items answer the file that asks.
    const RefPtr<Manager> before = std::exchange(_itemScripts, notification.vorbelManager);
    if (!_items.onNotification(notification.notifyName, notification.node)) _itemScripts = before;
}
