#include "game/match3/Classes/tutorial/TutorialNode.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/controls/Control.h"
#include "engine/text/Label.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/account/CtlGameInput.h"
#include "game/match3/Classes/board/CtlGridMap.h"
#include "game/match3/Classes/rules/CtlCandyMerge.h"
#include "game/match3/Classes/tutorial/TutorialMask.h"
#include "game/zyr_utils/texts/Localization.h"
#include "game/zyr_utils/tools/Platform.h"
#include "game/zyr_utils/tools/TouchLock.h"

#include <algorithm>
#include <utility>

using namespace engine;
using zyrutils::TarnixLayer;

namespace {

constexpr float kFade = 0.3f;
constexpr float kHandScale = 0.65f;
constexpr char kFadingIn[] = "SCHDULE_ONCE_TIP_1";

CtlTutorial& lessons() {
    return *CtlTutorial::getInstance();
}

bool hasBoard() {
    return M3GVar::_IG_TileMap && M3GVar::_IG_TileMap->isOnStage();
}

}   // namespace

TutorialNode* TutorialNode::create(int stepId) {
    return createRef<TutorialNode>(stepId);
}

bool TutorialNode::init(int stepId) {
    std::optional<s_tutorial_step> step = lessons().getStepWithId(stepId);
    // Without a board, nothing could ever end a step that waits for a match.
    if (!step || !Node::init() || ((step->isBoardStep() || step->endsWithMatch()) && !hasBoard())) return false;
    _step = std::move(*step);
    setLocalZ(kZ);

    const auto next = [this] {
        if (lessons().getCurrentTutorial() == this) hideTutorial({});
    };
    const auto finish = [this] {
        lessons().carriedCell.reset();
        CtlGameInput::getInstance()->enableInput(true, m3::lock::kTutorial);
        once("finish", 0, [this](float) { leave(); });   // not now: the whole scene may be leaving
    };
    events().listen(m3::event::kTutorialNextStep, next, this);
    events().listen(m3::event::kTutorialFinish, finish, this);
    return true;
}

void TutorialNode::registerFocusLayer(const std::string& name, Node* layer) {
    lessons().focusLayers[name] = layer;
}

void TutorialNode::registerTutorialScene(const std::string& name, Node* scene) {
    lessons().scenes[name] = scene;
}

void TutorialNode::fadeIn() {
    if (!_guides) return;
    zyrutils::Platform::getInstance()->reportLog("TutorialNode fadeIn");
    _armed = false;
    _mask->haltAll();
    _mask->setOpacity(0);
    _mask->run(act::fadeIn(kFade));
    if (Node* bubble = _guides->childNamed("bubble")) {
        bubble->setOpacity(0);
        bubble->run(act::fadeIn(0.4f));
        static_cast<TarnixLayer*>(bubble)->playAnim("in");
    }

    // Until it is armed, it keeps every touch from the screen.
    if (!_touches) _touches = TouchListener::create(this, true);
    _touches->began = [](Touch*, TouchEvent*) { return true; };
    cancel(kFadingIn);
    once(kFadingIn, kFade, [this](float) { arm(); });
}

void TutorialNode::hideTutorial(Vec2 touched) {
    if (!_guides || !(_step.endsWithMatch() || _step.can_force_close || _focusRect.contains(touched))) return;
    dropGuides();
    cancel(kFadingIn);
    _armed = false;
    const auto gone = [this] {
        // Set or lifted: a step that is hidden before it was armed hasn't lifted the lock of the one before.
        CtlGameInput::getInstance()->enableInput(!_step.forbid_input, m3::lock::kTutorial);
        leave();
    };
    _mask->run(act::sequence(act::fadeOut(kFade), act::call(gone)));
}

bool TutorialNode::isTouchGuideCandy(LogicPos cell) const {
    return _guides && std::ranges::count(_step.focus, cell);
}

bool TutorialNode::isMergeGuideCandy(LogicPos cell) {
    if (!_armed || !CtlCandyMerge::getInstance()->canMerge(cell)) return false;
    _armed = false;
    lessons().carriedCell = _step.save_touch ? std::optional(cell) : std::nullopt;
    if (_step.save_touch) zyrutils::LockScreenForSec(1);
    if (_hand) _hand->setVisible(false);
    return true;
}

void TutorialNode::setVisible(bool visible) {
    Node::setVisible(visible);
    for (Node* shown : {_mask.get(), _guides.get()})
        if (shown) shown->setVisible(visible);
}

void TutorialNode::onEnter() {
    Node::onEnter();
    if (!_mask) createTutorial();
    lessons().pushTutorialNode(this);
}

void TutorialNode::onExit() {
    CtlTutorial* queue = Single<CtlTutorial>::peek();
    const bool wasCurrent = queue && queue->getCurrentTutorial() == this;
    if (wasCurrent)
        queue->popupTutorialNode();
    else if (queue)
        queue->removeTutorialNode(this);
    dropGuides();
    if (Node* mask = std::exchange(_mask, nullptr)) mask->leave();
    Node::onExit();
}

// --- What it shows ---

void TutorialNode::createTutorial() {
    if (const std::optional<LogicPos> carried = lessons().carriedCell) {
        _step.focus.insert(_step.focus.begin(), *carried);
        _step.pos.push_back(*carried);
    }
    _guides = Node::create();
    getParent()->add(_guides, kGuidesZ);

    TutorialMask mask;
    if (_step.isBoardStep()) focusOnBoard();
    focusOnNode(mask);
    if (_step.endsWithMatch()) {
        mask.cutCells(_step.pos);
        CtlGridMap::getInstance()->stopTip();
    }
    _mask = mask.finish();
    getParent()->add(_mask, kShadeZ);

    if (!_step.can_force_close) addBlockers();
    createTutorialDescNode();
    zyrutils::Platform::getInstance()->reportLog("TutorialNode createTutorialDescNode end");
}

void TutorialNode::focusOnBoard() {
    const IG_TileMap& board = *M3GVar::_IG_TileMap;
    const Vec2 focus = board.cellInWorld(_step.focus.empty() ? LogicPos() : _step.focus.front());
    Vec2 low = focus, high = focus;
    if (!_step.show_rect_swallow_touch) {
        low = board.cellInWorld({float(board.getMapMinX()), float(board.getMapMaxY())});
        high = board.cellInWorld({float(board.getMapMaxX()), float(board.getMapMinY())});
    }
    const Vec2 half(m3::kCellSize / 2, m3::kCellSize / 2), size = high - low + half * 2;
    _focusRect = {low - half, {size.x, size.y}};
    showHandAt(focus + _step.show_rect_hand);
}

void TutorialNode::focusOnNode(TutorialMask& mask) {
    const Node* node = findMember(_step.show_rect_node);
    if (!node) return;
    const Vec2 place = node->getParent()->toWorld(node->getPosition());
    mask.cutHole(_step.show_rect_mask, place, _step.show_rect_size);
    if (_step.isBoardStep()) return;
    _focusRect = {place - node->getAnchorPointInPoints(), node->getContentSize()};
    if (_step.show_rect_hand != Vec2()) showHandAt(place + _step.show_rect_hand);
}

// Four, round the focus like the sails of a windmill.
void TutorialNode::addBlockers() {
    const Size window = stage().getVisibleSize();
    const Vec2 low = _focusRect.origin, high = low + _focusRect.size.toVec();
    for (const Vec2 corner : {Vec2(low.x - window.width, high.y - window.height),
                              {low.x, low.y - window.height},
                              {high.x, low.y},
                              {high.x - window.width, high.y}}) {
        Control* blocker = Control::create();
        blocker->setAnchorPoint({});
        blocker->setContentSize(window);
        blocker->setPosition(corner);
        add(blocker);
    }
}

void TutorialNode::dropGuides() {
    if (Node* guides = std::exchange(_guides, nullptr)) guides->leave();
    clear();
}

void TutorialNode::createTutorialDescNode() {
    if (_step.desc_content.empty()) return;
    const Node* target = findMember(_step.desc_target_node);
    TarnixLayer* bubble = target ? TarnixLayer::Layer("lyTutorial.zyream") : nullptr;
    if (!bubble) return log("Lesson step %d has no place for its bubble", _step.id);

    zyrutils::Platform::getInstance()->reportLog("TutorialNode createTutorialDescNode before getcontinueNode");
    bubble->setCascadeOpacityEnabled(true);
    _guides->add(bubble, 1, "bubble");
    if (Node* root = bubble->getByName("root_node"))
        root->setPosition(
            root->getParent()->toLocal(target->getParent()->toWorld(target->getPosition() + _step.desc_offset)));
    if (Label* label = bubble->getLabel("label_node"))
        label->setString(zyrutils::Localization::instance("m3_lan")->getString(_step.desc_content));
}

void TutorialNode::showHandAt(Vec2 point) {
    _hand = TarnixLayer::Layer("IG_Hand.zyream");
    if (!_hand) return;
    _hand->setScale(kHandScale);
    _hand->setPosition(point);
    _hand->setVisible(false);
    if (_step.isBoardStep()) _hand->playAnim("hide");   // other steps may name no timeline that shows it again
    _guides->add(_hand, 0);
}

Node* TutorialNode::findMember(const std::string& name) const {
    const auto found = lessons().focusLayers.find(_step.focus_layer);
    const auto* layer =
        found == lessons().focusLayers.end() ? nullptr : dynamic_cast<TarnixLayer*>(found->second.get());
    return layer && layer->isOnStage() ? layer->getByName(name) : nullptr;
}

void TutorialNode::arm() {
    CtlGameInput::getInstance()->enableInput(true, m3::lock::kTutorial);
    _armed = true;
    if (_hand) _hand->setVisible(true);
    if (_hand && !_step.hand_ccb_timeline.empty()) _hand->playAnim(_step.hand_ccb_timeline);

    _touches->setEnabled(!_step.isBoardStep());
    _touches->setSwallow(_step.show_rect_swallow_touch);
    _touches->ended = [this](Touch* touch, TouchEvent*) {
        if (!_step.isBoardStep()) hideTutorial(touch->getLocation());
    };
}
