#include "game/minigames/room/HelpGirlR1Layer.h"

#include "engine/actions/act.h"
#include "engine/events/Touch.h"
#include "game/minigames/MiniGame2System.h"
#include "game/minigames/room/AddGoldUI.h"
#include "game/minigames/room/HelpGirlR1VorbelStory.h"
#include "game/minigames/room/RoomNames.h"
#include "game/zyr_utils/Tarnix/StarFlight.h"
#include "game/zyr_utils/texts/Lists.h"
#include "game/zyream/nodes/QxBlockTouchLayer.h"
#include "game/zyream/script/ScriptNumbers.h"
#include "game/zyream/timeline/SoundPort.h"

#include <algorithm>

using namespace engine;
using namespace ministory2::tasks;
using zyrutils::answering;

namespace ministory2 {

namespace {

constexpr int kBlockerTag = 8989;
constexpr int kLargestGain = 8;   // that has coins of its own
constexpr float kFinishDelay = 0.1f;

MiniGame2Delegate& host() {
    return *MiniGame2System::getInstance()->getMiniGame2Delegate();
}

HelpGirlR1VorbelStory& story() {
    return *MiniGame2System::getInstance()->getHgr1StoryCtrlSystem();
}

std::string whole(float number) {
    return std::to_string(zyream::toWhole(number));
}

Vec2 placeOnScreen(const Node* node) {
    return node && node->getParent() ? node->getParent()->toWorld(node->getPosition()) : Vec2();
}

void postSound(const std::string& event) {
    if (const auto& post = zyream::SoundPort::plug().postEvent) post(event, true);
}

}   // namespace

HelpGirlR1Layer* HelpGirlR1Layer::Layer() {
    return createRef<HelpGirlR1Layer>();
}

bool HelpGirlR1Layer::init() {
    _vorbelLayer = zyrutils::ZUVorbelLayer::createVorbelLayer(kFile);
    add(_vorbelLayer);
    _vorbelLayer->registerOnNotify(answers());
    story().initTaskCost(host().getStarNum());
    refreshCurTaskInfo();
    runBehaviacFun(function::kInit);
    return true;
}

void HelpGirlR1Layer::close() {
    _vorbelLayer->registerOnNotify({});
    cancelAll();
    if (_popup) _popup->dismiss();
}

zyrutils::Notified HelpGirlR1Layer::answers() {
    using Self = HelpGirlR1Layer;
    static constexpr zyrutils::Answer<Self> kAnswers[] = {
        {notify::kTopNode, &Self::setTopRootNode},
        {notify::kPieceLabel, &Self::setPieceLabel},
        {notify::kCoinsStart, &Self::setCoinsStart},
        {notify::kCoinsEnd, &Self::setCoinsEnd},
        {notify::kQuickButton, &Self::hideNode},
        {notify::kFlyStars, &Self::playStarFlyAnim},
        {notify::kStarsArrived, &Self::onStarsArrived},
        {notify::kPay, &Self::doCurTaskKernal},
        {notify::kNextTask, &Self::showNextTask},
        {notify::kRoomFinished, &Self::popOverLayer},
        {notify::kCounterTapped, &Self::popPieceInfoLayer},
        {notify::kPlayTapped, &Self::miniStoryLevelStart},
    };
    return answering(this, kAnswers);
}

void HelpGirlR1Layer::hideNode(const Notification& data) {
    if (data.node) data.node->setVisible(false);
}

// --- Tasks ---

void HelpGirlR1Layer::doCurTask(int task, int cost, Vec2 place) {
    if (_isPaymentDue) return;
    _curTaskId = task;
    _curTaskCost = cost;
    const int stars = host().getStarNum();
    if (stars < cost) return popPieceInfoLayer();

    _isPaymentDue = true;
    setUserInteractEnabled(false);
    updatePieceAndCoin(stars - cost);
    const bool flies = runBehaviacFun(function::kFlyStars, {{variable::kCount, std::to_string(cost)},
                                                            {variable::kTargetX, whole(place.x)},
                                                            {variable::kTargetY, whole(place.y)}});
    if (!flies) doCurTaskKernal();
}

void HelpGirlR1Layer::playStarFlyAnim(const Notification& data) {
    std::vector<std::string> fields = zyrutils::parseAsStringList(data.notifyParam);
    fields.resize(5);
    const auto point = [&](size_t x) { return Vec2(zyream::readNumber(fields[x]), zyream::readNumber(fields[x + 1])); };
    const auto landed = [this] {
        if (!runBehaviacFun(function::kStarsHaveFlown)) doCurTaskKernal();
    };
    zyrutils::StarFlight{fields[4] == kPieceKind ? kPieceFlight : kStarFlight, point(0), point(2), landed}.start(
        getTopRootNode());
}

void HelpGirlR1Layer::onStarsArrived() {
    story().playStarArriveEfx(_curTaskId);
}

// The stars and the task's record change in one frame, and so are saved together.
void HelpGirlR1Layer::doCurTaskKernal() {
    if (!std::exchange(_isPaymentDue, false)) return;
    host().changeStarNum(-_curTaskCost);
    updatePieceAndCoin(host().getStarNum());
    story().vorbelStartTask();
}

void HelpGirlR1Layer::onCurTaskFinish(Vec2 place) {
    const bool shows = runBehaviacFun(function::kShowProgress,
                                      {{variable::kStartX, whole(place.x)}, {variable::kStartY, whole(place.y)}});
    if (!shows) showNextTask();
}

void HelpGirlR1Layer::showNextTask() {
    setUserInteractEnabled(true);
    story().initTaskCost(host().getStarNum());
    story().showNextTask();
    refreshCurTaskInfo();
}

void HelpGirlR1Layer::refreshCurTaskInfo() {
    const auto info = story().getTaskInfo();
    _curTaskId = info.current;
    _curTaskCost = info.cost;
    _vorbelLayer->setCoderDataVar(variable::kTaskTotal, std::to_string(info.last));
    _vorbelLayer->setCoderDataVar(variable::kTaskId, std::to_string(info.current));
    _vorbelLayer->setCoderDataVar(variable::kTaskCost, std::to_string(info.cost));
}

// --- More stars ---

void HelpGirlR1Layer::miniStoryLevelStart() {
    host().miniStoryLevelStart({.kind = StoryCfg::kRound2});
}

void HelpGirlR1Layer::onBlockGameOver(int count) {
    _pieceShowNum = host().getStarNum();
    host().changeStarNum(count);
    if (count == 0) return story().changeTaskCost(host().getStarNum());
    setUserInteractEnabled(false);
    run(act::call([this, count] { collectPieces(count); }));
}

void HelpGirlR1Layer::collectPieces(int count) {
    const std::string tier = std::to_string(std::clamp(count, 1, kLargestGain));
    postSound(kCoinsAppearSound);
    AddGoldUI::show(count, kCoinsFile + tier, placeOnScreen(_flyPieceStartNode), placeOnScreen(_flyPieceEndNode), this,
                    {.onCoinArrive = [this](int value) { onCoinLanded(value); },
                     .onAppearEnd = [tier] { postSound(kCoinsFlySound + tier); },
                     .onCallFunc =
                         [this] {
                             setUserInteractEnabled(true);
                             story().changeTaskCost(host().getStarNum());
                         }});
}

void HelpGirlR1Layer::onCoinLanded(int value) {
    // A quick player spends them before they have landed.
    const int owned = host().getStarNum() - (_isPaymentDue ? _curTaskCost : 0);
    _pieceShowNum = std::min(_pieceShowNum + value, owned);
    if (_pieceLabel) _pieceLabel->setString(std::to_string(_pieceShowNum));
    runBehaviacFun(function::kCoinLanded);
}

// --- Windows ---

void HelpGirlR1Layer::popPieceInfoLayer() {
    popupLayer(kTooFewWindow, kTooFewFile,
               answering({{notify::kCollectTapped, [this](auto&) { miniStoryLevelStart(); }}}));
}

void HelpGirlR1Layer::popOverLayer() {
    setUserInteractEnabled(true);
    const auto answers = answering({{notify::kContinueTapped, [this](auto&) { finishSoon(); }}});
    if (!popupLayer(kFinishedWindow, kFinishedFile, answers)) finishSoon();
}

void HelpGirlR1Layer::finishSoon() {
    once("helpGirlGameFinish", kFinishDelay, [](float) { story().vorbelEndStoryOver(); });
}

bool HelpGirlR1Layer::popupLayer(const char* windowName, const char* fileName, zyrutils::Notified notified) {
    if (_popup) _popup->dismiss();
    auto* popup = zyrutils::VorbelPopupLayer::create(windowName, fileName, {}, std::move(notified));
    _popup = popup;
    getTopRootNode()->add(popup);
    TouchListener::cover(popup);
    popup->popup();
    return popup->getVorbelLayer()->getVorbelZyrManager();
}

// --- The scene file ---

void HelpGirlR1Layer::updatePieceAndCoin(int count) {
    runBehaviacFun(function::kShowPieces, {{variable::kPieces, std::to_string(count)}});
}

void HelpGirlR1Layer::setUserInteractEnabled(bool enabled) {
    Node* blocker = _vorbelLayer->childTagged(kBlockerTag);
    if (enabled && blocker) blocker->leave();
    if (!enabled && !blocker) _vorbelLayer->add(createRef<zyream::QxBlockTouchLayer>(), 0, kBlockerTag);
}

bool HelpGirlR1Layer::runBehaviacFun(const std::string& name, const std::map<std::string, std::string>& texts) {
    return !_vorbelLayer->runBehaviacWhitFunName(name, {}, texts).empty();
}

}   // namespace ministory2
