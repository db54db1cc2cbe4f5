#include "engine/nodes/Node.h"

#include "engine/actions/ActionLoop.h"
#include "engine/base/Log.h"
#include "engine/events/Events.h"
#include "engine/render/Program.h"

#include <algorithm>

namespace engine {

namespace {

int liveNodes = 0;
uint32_t arrivals = 0;

uint8_t share(uint8_t own, uint8_t parent) {
    return uint8_t(own * parent / 255);
}

Color3 share(Color3 own, Color3 parent) {
    return {share(own.r, parent.r), share(own.g, parent.g), share(own.b, parent.b)};
}

// Calls out for each of the children that `wanted` picks. They may leave and others may come meanwhile: then it looks
// through the list again, so `f` must make `wanted` false.
template <class Wanted, class F> void callEach(const RefVector<Node>& children, Wanted wanted, F f) {
    for (size_t i = 0; i < children.size();) {
        Node* child = children[i];
        if (!wanted(child)) {
            ++i;
            continue;
        }
        f(child);
        i = i < children.size() && children[i] == child ? i + 1 : 0;
    }
}

}   // namespace

template <class F> void Node::eachChild(F f) const {
    const RefVector<Node>* inner = _hasProtected ? protectedChildren() : nullptr;
    for (size_t i = 0; inner && i < inner->size(); ++i) f((*inner)[i]);
    for (size_t i = 0; i < _children.size(); ++i) f(_children[i]);
}

Node* Node::create() {
    return createRef<Node>();
}

Node::Node() {
    ++liveNodes;
}

Node::~Node() {
    for (Node* child : _children) child->_parent = nullptr;
    if (_actions) actionLoop().haltAll(this);
    if (_hasListeners) events().nodeEnds(this);
    --liveNodes;
}

bool Node::init() {
    return true;
}

int Node::countLive() {
    return liveNodes;
}

std::string Node::getDescription() const {
    return "Node \"" + _name + "\", tag " + std::to_string(_tag);
}

// --- Look ---

void Node::setVisible(bool visible) {
    _visible = visible;
}

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->_parent)
        if (!node->_visible) return false;
    return true;
}

void Node::setOpacity(uint8_t opacity) {
    _opacity = opacity;
    updateDisplayedOpacity(_parent && _parent->_cascadeOpacity ? _parent->_displayedOpacity : 255);
}

void Node::setColor(Color3 color) {
    _color = color;
    updateDisplayedColor(_parent && _parent->_cascadeColor ? _parent->_displayedColor : Color3());
}

void Node::setCascadeOpacityEnabled(bool enabled) {
    if (_cascadeOpacity == enabled) return;
    _cascadeOpacity = enabled;
    eachChild([this](Node* child) { child->updateDisplayedOpacity(_cascadeOpacity ? _displayedOpacity : 255); });
    onLookChanged();
}

void Node::setCascadeColorEnabled(bool enabled) {
    if (_cascadeColor == enabled) return;
    _cascadeColor = enabled;
    eachChild([this](Node* child) { child->updateDisplayedColor(_cascadeColor ? _displayedColor : Color3()); });
    onLookChanged();
}

void Node::updateDisplayedOpacity(uint8_t parentOpacity) {
    _displayedOpacity = share(_opacity, parentOpacity);
    onLookChanged();
    if (_cascadeOpacity) eachChild([this](Node* child) { child->updateDisplayedOpacity(_displayedOpacity); });
}

void Node::updateDisplayedColor(Color3 parentColor) {
    _displayedColor = share(_color, parentColor);
    onLookChanged();
    if (_cascadeColor) eachChild([this](Node* child) { child->updateDisplayedColor(_displayedColor); });
}

void Node::updateLook() {
    const uint8_t opacity = _parent && _parent->_cascadeOpacity ? _parent->_displayedOpacity : 255;
    const Color3 color = _parent && _parent->_cascadeColor ? _parent->_displayedColor : Color3();
    if (_displayedOpacity != share(_opacity, opacity)) updateDisplayedOpacity(opacity);
    if (_displayedColor != share(_color, color)) updateDisplayedColor(color);
}

void Node::setOpacityModifyRGB(bool modify) {
    _opacityModifyRGB = modify;
}

bool Node::isOpacityModifyRGB() const {
    return _opacityModifyRGB;
}

void Node::setProgramState(ProgramState* state) {
    _programState = state;
}

// --- The tree ---

void Node::setLocalZ(int z) {
    if (_localZ == z) return;
    _localZ = z;
    if (_parent) _parent->_unsorted = true;
}

void Node::add(Node* child) {
    const RefPtr<Node> held = child, self = this;   // taking the child out may end either
    const auto wouldHoldItself = [&] { return child == this || child->isAncestorOf(this); };
    if (!child || wouldHoldItself()) {
        log("Not added to %s: %s", getDescription().c_str(), child ? "it would hold itself" : "no node");
        return;
    }
    child->detach();
    if (!child->_parent && !wouldHoldItself()) insert(child);   // its own code may have changed the tree
}

void Node::add(Node* child, int z) {
    if (child) child->setLocalZ(z);
    add(child);
}

void Node::add(Node* child, int z, int tag) {
    if (child) child->setTag(tag);
    add(child, z);
}

void Node::add(Node* child, int z, std::string name) {
    if (child) child->setName(std::move(name));
    add(child, z);
}

void Node::insert(Node* child) {
    if (!_children.empty() && _children.back()->_localZ > child->_localZ) _unsorted = true;
    _children.push(child);
    link(child);
}

void Node::adopt(Node* child) {
    child->_isProtected = _hasProtected = true;
    link(child);
}

void Node::link(Node* child) {
    child->_parent = this;
    child->_arrival = ++arrivals;
    child->_moved = true;
    child->updateLook();
    if (!_onStage || _passage == Passage::exiting) return;
    if (child->_passage == Passage::abandoned)
        child->_passage = Passage::entering;   // it changed its parent on the way in, and goes on
    else
        child->enterStage();
}

void Node::leave() {
    if (_parent) _parent->takeOut(this, true);
}

void Node::detach() {
    if (_parent) _parent->takeOut(this, false);
}

void Node::takeOut(Node* child, bool cleanUp) {
    disown(child, cleanUp);
}

void Node::disown(Node* child, bool cleanUp) {
    if (!child || child->_parent != this) return;
    const RefPtr<Node> self = this;   // what the child's own code does may end its parent
    child->retain();
    child->autorelease();   // it lives at least until the end of the frame
    child->exitStage();
    if (child->_parent == this) {   // else its own code took it out on the way
        child->_parent = nullptr;
        child->_isProtected = false;
        _children.erase(child);
        child->updateLook();
    }
    if (cleanUp) child->cleanUp();
}

void Node::clear() {
    const RefPtr<Node> self = this;   // as above
    for (size_t i = 0; i < _children.size();) {
        Node* child = _children[i];
        takeOut(child, true);
        if (i < _children.size() && _children[i] == child) ++i;
    }
}

const RefVector<Node>& Node::getChildren() const {
    if (_unsorted) sortChildren();
    return _children;
}

void Node::sortChildren() const {
    _unsorted = false;
    std::sort(_children.begin(), _children.end(), [](const RefPtr<Node>& a, const RefPtr<Node>& b) {
        return a->_localZ != b->_localZ ? a->_localZ < b->_localZ : a->_arrival < b->_arrival;
    });
}

Node* Node::childTagged(int tag) const {
    for (Node* child : getChildren())
        if (child->_tag == tag) return child;
    return nullptr;
}

Node* Node::childNamed(std::string_view name) const {
    for (Node* child : getChildren())
        if (child->_name == name) return child;
    return nullptr;
}

bool Node::isAncestorOf(const Node* node) const {
    while (node && node->_parent != this) node = node->_parent;
    return node != nullptr;
}

bool isDrawnBefore(const Node* a, const Node* b) {
    const auto depth = [](const Node* node) {
        int depth = 0;
        while ((node = node->_parent)) ++depth;
        return depth;
    };
    int depthA = depth(a), depthB = depth(b);
    // Up to the same height: a parent is drawn before its children, but for those behind it.
    const Node *upA = a, *upB = b, *belowA = nullptr, *belowB = nullptr;
    for (; depthA > depthB; --depthA) upA = (belowA = upA)->_parent;
    for (; depthB > depthA; --depthB) upB = (belowB = upB)->_parent;
    if (upA == upB) return belowB ? belowB->_localZ >= 0 : belowA && belowA->_localZ < 0;
    while (upA->_parent != upB->_parent) {
        upA = upA->_parent;
        upB = upB->_parent;
    }
    if ((upA->_localZ < 0) != (upB->_localZ < 0)) return upA->_localZ < 0;
    if (upA->_isProtected != upB->_isProtected) return upA->_isProtected;
    return upA->_localZ != upB->_localZ ? upA->_localZ < upB->_localZ : upA->_arrival < upB->_arrival;
}

// --- On and off the stage ---

void Node::enterStage() {
    if (_onStage || _passage != Passage::none) return;
    _passage = Passage::entering;
    onEnter();
    _passage = Passage::none;
}

void Node::exitStage() {
    if (_passage == Passage::entering && !_onStage) _passage = Passage::abandoned;
    if (!_onStage || _passage == Passage::exiting) return;
    const Passage before = std::exchange(_passage, Passage::exiting);
    onExit();
    _passage = before;
}

void Node::onEnter() {
    if (_passage == Passage::abandoned || _onStage) return;   // taken out by the code that ran before this
    _onStage = true;
    if (_hasTimers) scheduler().nodeEntered(this);
    const auto isOff = [this](Node* child) { return _onStage && !child->_onStage && child->_passage == Passage::none; };
    const auto enter = [](Node* child) { child->enterStage(); };
    if (_hasProtected)
        if (const auto* children = protectedChildren()) callEach(*children, isOff, enter);
    callEach(getChildren(), isOff, enter);
}

void Node::onExit() {
    if (!_onStage) return;
    if (_hasTimers) scheduler().nodeLeft(this);
    if (_hasListeners) events().nodeLeftStage(this);
    const auto isOn = [](Node* child) { return child->_onStage && child->_passage != Passage::exiting; };
    const auto exit = [](Node* child) { child->exitStage(); };
    callEach(getChildren(), isOn, exit);
    if (_hasProtected)
        if (const auto* children = protectedChildren()) callEach(*children, isOn, exit);
    _onStage = false;
}

void Node::cleanUp() {
    if (_actions) actionLoop().haltAll(this);
    if (_hasTimers) scheduler().cancelAll(this);
    eachChild([](Node* child) { child->cleanUp(); });
}

// --- Drawing ---

void Node::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    if (!_visible) {
        _moved |= flags != 0;   // told when it is shown again
        return;
    }
    if (std::exchange(_moved, false)) flags |= kTransformChanged;
    const uint32_t own = std::exchange(_resized, false) ? flags | kSizeChanged : flags;
    const Mat4 transform = parentTransform.affineTimes(nodeToParent());

    if (_children.empty() && !_hasProtected) {
        draw(renderer, transform, own);
        return;
    }
    // Indices, because drawing may change the lists.
    const RefVector<Node>& children = getChildren();
    const RefVector<Node>* inner = _hasProtected ? protectedChildren() : nullptr;
    const size_t innerCount = inner ? inner->size() : 0;
    for (size_t i = 0; i < innerCount && i < inner->size(); ++i)
        if ((*inner)[i]->_localZ < 0) (*inner)[i]->visit(renderer, transform, flags);
    size_t i = 0;
    for (; i < children.size() && children[i]->_localZ < 0; ++i) children[i]->visit(renderer, transform, flags);
    draw(renderer, transform, own);
    for (size_t k = 0; k < innerCount && k < inner->size(); ++k)
        if ((*inner)[k]->_localZ >= 0) (*inner)[k]->visit(renderer, transform, flags);
    for (; i < children.size(); ++i) children[i]->visit(renderer, transform, flags);
}

void Node::draw(Renderer&, const Mat4&, uint32_t) {}

// --- Actions and timers ---

Action* Node::run(Action* action) {
    actionLoop().run(this, action);
    return action;
}

void Node::halt(Action* action) {
    if (_actions) actionLoop().halt(this, action);
}

void Node::haltTagged(int tag) {
    if (_actions) actionLoop().haltTagged(this, tag);
}

void Node::haltAll() {
    if (_actions) actionLoop().haltAll(this);
}

Action* Node::actionTagged(int tag) const {
    return _actions ? actionLoop().firstTagged(this, tag) : nullptr;
}

std::vector<Action*> Node::actionsTagged(int tag) const {
    return _actions ? actionLoop().tagged(this, tag) : std::vector<Action*>();
}

int Node::countActions() const {
    return _actions ? actionLoop().count(this) : 0;
}

void Node::update(float) {}

}   // namespace engine
