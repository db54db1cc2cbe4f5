/*
 * Binds a layer read from a scene file to its nodes, custom properties and timelines. While the
 * file is read, the resolver and assigner methods fill the maps and start listeners for named
 * keyframes. `setAnimManager` picks the layer's own manager out of the file's set, plugs in the
 * delegate and passes the set on to member layers; until then no timeline runs and `getAnimTime`
 * gives 0. Ends of timelines reach game code through the delegate, or through a timer of the
 * timeline's length.
 */
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include "engine/actions/act.h"
#include "engine/files/Files.h"
#include "engine/particles/QuadEmitter.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "game/zyr_utils/Tarnix/TarnixBtn.h"
#include "game/zyream/timeline/Channels.h"

using namespace engine;

namespace zyrutils {

// The local pointer keeps the function alive when it registers another one while it runs;
// otherwise it would be destroyed in the middle of its own call.
void TarnixLayerDelegate::completedAnimationSequenceNamed(const std::string& name, int, int) {
    if (const auto completed = _completedCallback) (*completed)(name);
}

void TarnixLayerDelegate::registerCompletedAniCallBack(Completed f) {
    _completedCallback = f ? std::make_shared<const Completed>(std::move(f)) : nullptr;
}

TarnixLayer* TarnixLayer::Layer(const std::string& fileName, bool batch) {
    return readTarnixLayer(fileName, {}, {.batch = batch});
}

TarnixLayer* TarnixLayer::LayerBatchReader(const std::string& fileName, const zyream::SheetNames& plists) {
    return LayerBatchReader(fileName, plists, plists);
}

TarnixLayer* TarnixLayer::LayerBatchReader(const std::string& fileName, const zyream::SheetNames& plists,
                                           const zyream::SheetNames& textures) {
    return readTarnixLayer(fileName, {}, {true, plists, textures});
}

TarnixLayer::TarnixLayer() : _layerDelegate(RefPtr<TarnixLayerDelegate>::adopt(new TarnixLayerDelegate)) {}

// The manager is reference-counted and may outlive the layer. The delegate is taken back only if
// it is still this layer's, so one that somebody else has set meanwhile stays.
TarnixLayer::~TarnixLayer() {
    if (_animationManager && _animationManager->getDelegate() == _layerDelegate.get())
        _animationManager->setDelegate(nullptr);
}

// --- Members ---

Node* TarnixLayer::getByName(const std::string& name) const {
    const auto found = _memberNodes.find(name);
    return found == _memberNodes.end() ? nullptr : found->second.get();
}

Sprite* TarnixLayer::getSprite(const std::string& name) const {
    return getMember<Sprite>(name);
}

Label* TarnixLayer::getLabel(const std::string& name) const {
    return getMember<Label>(name);
}

QuadEmitter* TarnixLayer::getParticle(const std::string& name) const {
    return getMember<QuadEmitter>(name);
}

TarnixBtn* TarnixLayer::getCoreBtn(const std::string& name) const {
    return getMember<TarnixBtn>(name);
}

Value TarnixLayer::getCustomeProperty(const char* name) const {
    const auto found = _customProperties.find(name);
    return found == _customProperties.end() ? Value() : found->second;
}

bool TarnixLayer::setCBSpriteName(const std::string& memberName, const std::string& frameName) {
    Sprite* sprite = getSprite(memberName);
    if (!sprite) return false;
    SpriteFrame* frame = spriteFrames().find(frameName);
    if (!frame) {
        // The texture store may answer with a placeholder instead of null; that counts as no
        // image, and the sprite keeps what it showed.
        Texture* texture = textures().addImage(frameName);
        if (!texture || textures().isPlaceholder(texture)) return false;
        frame = SpriteFrame::whole(texture);
    }
    if (frame) sprite->setSpriteFrame(frame);
    return frame;
}

// --- Timelines ---

void TarnixLayer::playAnim(const std::string& name, const Late& cb, const std::string& key) {
    if (_animationManager) _animationManager->runAnimationsForSequenceNamed(name);
    // The timer goes by the duration, not by the completion callback, so with an unknown name it
    // still fires, after 0 seconds. Without a key the first call gets `playAnim_1`, the next
    // `playAnim_2`, so that overlapping plays have timers of their own.
    if (cb) once(key.empty() ? "playAnim_" + std::to_string(++_playCount) : key, getAnimTime(name), cb);
}

void TarnixLayer::playAnimAndRemoveSelf(const std::string& name) {
    // Covers a missing manager too, which is dereferenced below without another test.
    if (!isValidAnim(name)) {
        run(act::removeSelf());
        return;
    }
    _animationManager->runAnimationsForSequenceNamed(name);
    // The name is compared because the callback hears the ends of all timelines: if "in" ends
    // while "out" is awaited, the layer stays. The weak pointer is for a layer that dies before
    // its timeline ends.
    registerCompletedAniCallBack([self = WeakPtr<TarnixLayer>(this), name](const std::string& completed) {
        if (self && completed == name) self->leave();
    });
}

void TarnixLayer::prepareAnim(const std::string& name) {
    if (_animationManager) _animationManager->prepareSequence(name);
}

bool TarnixLayer::isValidAnim(const std::string& name) const {
    return _animationManager && _animationManager->getSequenceId(name) != -1;
}

float TarnixLayer::getAnimTime(const std::string& name) const {
    return _animationManager ? _animationManager->getSequenceDuration(name) : 0;
}

void TarnixLayer::setAnimationSpeed(float speed) {
    if (_animationManager) _animationManager->setAnimationSpeed(speed);
}

void TarnixLayer::registerCompletedAniCallBack(TarnixLayerDelegate::Completed f) {
    _layerDelegate->registerCompletedAniCallBack(std::move(f));
}

FiniteAction* TarnixLayer::getNodeAniByName(const std::string& sequence, const std::string& member, Vec2 offset) {
    Node* node = getByName(member);
    return _animationManager && node ? _animationManager->getNodeAniByName(sequence, node, offset) : nullptr;
}

// Call it after the members are assigned, as only those known by now are handed the set. Null
// takes the timelines away from this layer and from its member layers.
void TarnixLayer::setAnimManager(const std::shared_ptr<zyream::AnimationManagers>& managers) {
    _animationManager = managers ? managers->find(this) : nullptr;
    if (_animationManager) _animationManager->setDelegate(_layerDelegate);
    for (const auto& [name, node] : _memberNodes)
        if (auto* layer = dynamic_cast<TarnixLayer*>(node.get())) layer->setAnimManager(managers);
}

// --- While the file is read ---

CallMember TarnixLayer::onResolveZYRQxCallFuncSelector(Ref* target, const std::string& name) {
    const bool isOwn = target == static_cast<Ref*>(this);
    // One listener for a name is enough, however many keyframes carry it; a second would run the
    // callback twice for each event.
    if (isOwn && !_callFuncListeners.contains(name)) {
        const auto hear = [this, name] {
            // Looked up when the event comes, so `setTimelineCallback` works before and after the
            // file is read.
            const auto found = _timelineCallbacks.find(name);
            if (found == _timelineCallbacks.end()) return;
            if (const auto callback = found->second) callback();   // it may set another one
        };
        _callFuncListeners[name] =
            events().listen(Event<>{std::string(zyream::notify::kCallFunction) + name}, hear, this);
    }
    return member<CallMember>(&TarnixLayer::onTimeLineCallback);
}

bool TarnixLayer::onAssignZYRMemberVariable(Ref* target, const std::string& name, Node* node) {
    // A layer must not become its own member, or `setAnimManager` would call itself without end.
    if (target != static_cast<Ref*>(this) || node == this || name.empty()) return false;
    _memberNodes.emplace(name, node);   // the first of a name stays
    return true;
}

bool TarnixLayer::onAssignZYRCustomProperty(Ref*, const std::string& name, const Value& value) {
    _customProperties.insert_or_assign(name, value);   // its own file's, then that of whoever embeds it
    return true;
}

void TarnixLayer::onExit() {
    const RefPtr<Node> held(this);
    reportExit(_ccbiName);
    engine::Layer::onExit();
}

// --- Shapes of one screen ---

namespace {

// In the order in which they are tried.
std::vector<std::string> shapesOf(const std::string& fileName, bool preferTall) {
    // For "shop" with `preferTall` the order is "shop_720x1540", "shop", "shop_680x1200";
    // otherwise the first of these is left out.
    std::vector<std::string> names{fileName, fileName + "_680x1200"};
    if (preferTall) names.insert(names.begin(), fileName + "_720x1540");
    return names;
}

}   // namespace

// A shape that exists but can't be read makes way for the next one.
Node* readNodeWithAdapt(zyream::ZYRReader* reader, const std::string& fileName, bool preferTall) {
    for (const std::string& name : shapesOf(fileName, preferTall))
        if (Node* node = reader->readNodeGraphFromFile(name)) return node;
    return nullptr;
}

// Here existence decides: the first file found is read, and if that fails the result is null,
// without a try at the next shape.
TarnixLayer* readLayer(const std::string& fileName, bool preferTall) {
    for (const std::string& name : shapesOf(fileName, preferTall))
        if (files().exists(name + ".zyream")) return TarnixLayer::Layer(name);
    return nullptr;
}

}   // namespace zyrutils
