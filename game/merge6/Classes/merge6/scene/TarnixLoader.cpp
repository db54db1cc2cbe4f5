#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"

#include "engine/controls/Members.h"
#include "engine/math/Rect.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace {

constexpr float kClickDelay = 0.1f;
constexpr int kBlockerTag = 8989;

}   // namespace

TarnixLoader* TarnixLoader::create() {
    return createRef<TarnixLoader>();
}

Node* TarnixLoader::Layer(const std::string& fileName) {
    return LayerWithLib(fileName, zyream::NodeLoaderLibrary::newDefaultNodeLoaderLibrary());
}

Node* TarnixLoader::LayerWithLib(const std::string& fileName, zyream::NodeLoaderLibrary* library) {
    library->registerNodeLoader("TarnixLoader", RefPtr<TarnixLoaderLoader>::adopt(new TarnixLoaderLoader));
    return RefPtr<zyream::ZYRReader>::adopt(new zyream::ZYRReader(library))->readNodeGraphFromFile(fileName);
}

void TarnixLoader::clScheduOnce(float delay) {
    once("scheduOnce", delay, [this](float) { click(-1); });
}

float TarnixLoader::playAnim(const std::string& name) {
    if (auto* timelines = zyream::ZYRAnimationManager::fromNode(this)) timelines->runAnimationsForSequenceNamed(name);
    return getAnimaTime(name);
}

float TarnixLoader::getAnimaTime(const std::string& name) const {
    const auto* timelines = zyream::ZYRAnimationManager::fromNode(this);
    return timelines ? timelines->getSequenceDuration(name) : 0;
}

void TarnixLoader::stopAnima() {
    haltAll();
}

Node* TarnixLoader::getByName(const std::string& name) const {
    const auto found = _namedNodes.find(name);
    return found == _namedNodes.end() ? nullptr : found->second.get();
}
Sprite* TarnixLoader::getSprite(const std::string& name) const {
    return dynamic_cast<Sprite*>(getByName(name));
}
Label* TarnixLoader::getLabel(const std::string& name) const {
    return dynamic_cast<Label*>(getByName(name));
}
QuadEmitter* TarnixLoader::getParticle(const std::string& name) const {
    return dynamic_cast<QuadEmitter*>(getByName(name));
}
TarnixLoader* TarnixLoader::getCoreLoader(const std::string& name) const {
    return dynamic_cast<TarnixLoader*>(getByName(name));
}

void TarnixLoader::resetParticle(const std::string& name) {
    if (QuadEmitter* particle = getParticle(name)) particle->resetSystem();
}

ControlMember TarnixLoader::onResolveZYRQxControlSelector(Ref* target, const std::string& name) {
    const bool mine = target == this && name == "OnClickCCBButton";
    return mine ? member<ControlMember>(&TarnixLoader::OnClickCCBButton) : nullptr;
}

CallMember TarnixLoader::onResolveZYRQxCallFuncSelector(Ref* target, const std::string& name) {
    const bool mine = target == this && name == "onCCBTimeLineCallBacks";
    return mine ? member<CallMember>(&TarnixLoader::onCCBTimeLineCallBacks) : nullptr;
}

bool TarnixLoader::onAssignZYRMemberVariable(Ref* target, const std::string& name, Node* node) {
    if (target != this || node == this || name.empty()) return false;
    _namedNodes.try_emplace(name, node);
    return true;
}

void TarnixLoader::OnClickCCBButton(Ref* sender, uint32_t) {
    if (!_clickEnabled) return;
    _clickEnabled = false;
    if (auto* control = dynamic_cast<Node*>(sender)) _clickTag = control->getTag();
    once("clickBtnSechel", kClickDelay, [this](float seconds) { clickBtnSechel(seconds); });
}

void TarnixLoader::clickBtnSechel(float) {
    click(_clickTag);
}

void TarnixLoader::click(int tag) {
    const RefPtr<TarnixLoader> held(this);
    if (const auto clicked = clickCallback) clicked(this, tag);
}

void TarnixLoader::onCCBTimeLineCallBacks(Node* node) {
    if (const auto reached = timelineCallback) reached(node);
}

bool isTouchedInNode_TarnixLoader(Node* node, Touch* touch, bool useSize, Size size) {
    const Vec2 point = node->toLocal(touch);
    const Size area = useSize ? size : node->getContentSize();
    return point.x >= 0 && point.y >= 0 && point.x <= area.width && point.y <= area.height;
}

void addSingleTouchListener_TarnixLoader(Node* node, const std::function<bool(Touch*, TouchEvent*)>& onBegan,
                                         const std::function<void(Touch*, TouchEvent*)>& onMoved,
                                         const std::function<void(Touch*, TouchEvent*)>& onEnded,
                                         const std::function<void(Touch*, TouchEvent*)>& onCancelled, bool swallow) {
    TouchListener* listener = TouchListener::create(node, swallow);
    listener->began = onBegan;
    listener->moved = onMoved;
    listener->ended = onEnded;
    listener->cancelled = onCancelled;
}

void setNodeUserEnable_TarnixLoader(Node* node, bool enable) {
    Node* blocker = node->childTagged(kBlockerTag);
    if (enable) {
        if (blocker) blocker->leave();
        return;
    }
    if (blocker) return;
    blocker = Node::create();
    TouchListener::create(blocker, true)->began = [node](Touch* touch, TouchEvent*) {
        return isTouchedInNode_TarnixLoader(node, touch, false, {});
    };
    node->add(blocker, 0, kBlockerTag);
}

void addSwallowTouchToNode_TarnixLoader(Node* node, const std::function<bool(Touch*, TouchEvent*)>& onBegan,
                                        const std::function<void(Touch*, TouchEvent*)>& onEnded, bool onlyInside,
                                        const std::function<void(Touch*, TouchEvent*)>& onCancelled) {
    const auto began = [node, onBegan, onlyInside](Touch* touch, TouchEvent* event) {
        const bool claimed = !onlyInside || isTouchedInNode_TarnixLoader(node, touch, false, {});
        if (onBegan) onBegan(touch, event);
        return claimed;
    };
    addSingleTouchListener_TarnixLoader(node, began, {}, onEnded, onCancelled, true);
}
