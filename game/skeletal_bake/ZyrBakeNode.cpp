#include "game/skeletal_bake/ZyrBakeNode.h"

#include "engine/app/Stage.h"
#include "engine/files/Paths.h"
#include "game/skeletal_bake/CommandBuff.h"
#include "game/skeletal_bake/Numbers.h"
#include "game/skeletal_bake/ZyrMixAnimationBakeModel.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/loaders/ZyrBakeNodeLoader.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

static constexpr char kUpdate[] = "update";   // the key that the scene files' loader uses too
static constexpr char kSpeechSlot[] = "slot_duihua";

ZyrBakeNode* ZyrBakeNode::create() {
    return createRef<ZyrBakeNode>();
}

ZyrBakeNode* ZyrBakeNode::create(const std::string& fileName) {
    return createRef<ZyrBakeNode>(fileName);
}

bool ZyrBakeNode::init(const std::string& fileName) {
    if (!init()) return false;
    _fileName = fileName;
    startAutoDraw();
    return true;
}

ZyrBakeNode::~ZyrBakeNode() = default;

void ZyrBakeNode::addToSceneFiles() {
    using namespace zyream;
    NodeLoaderLibrary::plugDefaultNodeLoader<LoaderFor<ZyrBakeNode, ZyrBakeNodeLoader>>("ZyrBakeNode");
}

// --- File and animation ---

void ZyrBakeNode::setBakeDataFile(const std::string& path) {
    _bakeDataFile = path;
    _fileName = paths::fileOf(path);
    if (path.empty()) {
        _selfDraw = false;
        return;
    }
    if (_fileName.find(".rb") != _fileName.npos) _fileName.resize(_fileName.size() - 3);
    ZyrSpineBakeManage::getInstance()->loadAnimationFile(_fileName, paths::folderOf(path), false);
}

std::vector<std::string> ZyrBakeNode::getAnimations() const {
    std::vector<std::string> names;
    ZyrSpineBakeManage::getInstance()->fetchAnimations(_fileName, names);
    return names;
}

float ZyrBakeNode::getAnimDuration(const std::string& name) const {
    const auto* model = ZyrSpineBakeManage::getInstance()->getAnimateByName(_fileName, name);
    return model ? float(model->getTotalBakeFrame()) / float(model->getCurrentFrameRate()) : 0;
}

bool ZyrBakeNode::playAnimation(std::string name, bool loop) {
    if (_fileName.empty()) {
        _selfDraw = false;
        return false;
    }
    if (switchAnimation(name, loop)) startAutoDraw();
    handleEvent(_eventCallBack);
    return true;
}

bool ZyrBakeNode::switchAnimation(const std::string& name, bool loop) {
    stopCurrentAnimation();
    setModel(ZyrSpineBakeManage::getInstance()->getAnimateByName(_fileName, name));
    if (!_model) return false;
    _isLoop = loop;
    _currentAnimationFinished = _currentAnimationPaused = false;
    return true;
}

void ZyrBakeNode::setModel(ZyrAnimationBakeModel* model) {
    _model = model;
    ++_modelNumber;
    if (!model) return;
    resetPlayInfo();
    _reloadVertMap();
}

void ZyrBakeNode::resetPlayInfo() {
    _firstUpdatePending = true;
    _totalBakeFrame = _model->getTotalBakeFrame();
    _currentBakeFrame = 1;
    _realCurrentBakeFrame = 1;
    _bakeFrameFraction = 0;
    _drawOrderCursor = 0;
    _framePlays.assign(size_t(_model->countSlotIndices()), {});
    for (const auto& [key, slot] : _model->getSlotArr())
        slot->initBKAE_FRAME_PLAY(_framePlays[size_t(slot->getSlotIndex())]);
}

void ZyrBakeNode::_reloadVertMap() {
    int count = 0;
    for (const auto& [key, slot] : _model->getSlotArr()) {
        BKAE_FRAME_PLAY& play = _framePlays[size_t(slot->getSlotIndex())];
        play.vertBufferIndex = count;
        count += slot->getVertCount();
    }
    _vertMap.assign(size_t(count), {});
    markAttachSlots();
}

void ZyrBakeNode::markAttachSlots() {
    for (BKAE_FRAME_PLAY& play : _framePlays) play.attachBeforeSlot = _attachNodes.contains(play.slotName);
}

bool ZyrBakeNode::playMixAnimation(const std::string& name, bool loop, float mixTime, Vec2 offset) {
    const bool mixing = _model && _model->isMixAnimation();
    if (mixing && !_currentAnimationFinished) return false;
    if (_model && !mixing) {
        const auto mix = RefPtr<ZyrMixAnimationBakeModel>::adopt(new ZyrMixAnimationBakeModel);
        if (mix->setMixInfo(shownFrame(), mixTime, currentPose(), name, _model->getAimationName(), _fileName, offset)) {
            _model = mix;
            ++_modelNumber;
            _totalBakeFrame = mix->getTotalBakeFrame();
            _currentBakeFrame = 0;
            _realCurrentBakeFrame = _bakeFrameFraction = 0;
            _firstUpdatePending = false;
            _isLoop = loop;
            _currentAnimationFinished = false;
            handleEvent({});   // the last one tells no more
            return true;
        }
    }
    playAnimation(name, loop);
    return true;
}

// What each slot shows now, without the way that a father has carried it.
std::map<int, BKAE_FRAME_PLAY> ZyrBakeNode::currentPose() const {
    std::map<int, BKAE_FRAME_PLAY> pose;
    for (const auto& [key, slot] : _model->getSlotArr()) {
        BKAE_FRAME_PLAY& play = pose[slot->getSlotIndex()];
        slot->initBKAE_FRAME_PLAY(play);
        play.verts.resize(size_t(slot->getVertCount()));
        slot->getTriangles(shownFrame(), play, {}, _bakeFrameFraction, play.verts.data(), true);
    }
    return pose;
}

void ZyrBakeNode::setBakeFrame(ZyrBakeNodeFrame frame) {
    _bakeFrameRecord = std::move(frame);
    if (_bakeFrameRecord.animationName.empty()) {
        _selfDraw = false;
        return;
    }
    if (!switchAnimation(_bakeFrameRecord.animationName, _bakeFrameRecord.loop)) return;
    stopAutoDraw();
    _selfDraw = true;
    _firstUpdatePending = false;
    updateSelfFunc(_bakeFrameRecord.time, true);
}

void ZyrBakeNode::updateRealCurrentBakeFrame(float clock) {
    setClock(clock);
}

// --- States and events ---

// The last step of whatever calls it: the listener may change everything.
void ZyrBakeNode::report(ZBN_STATE state, const std::string& animationName) {
    if (!_zbnListener) return;
    const RefPtr<ZyrBakeNode> held(this);
    const Listener listener = _zbnListener;
    listener(animationName, state);
}

static std::string nameOf(const ZyrAnimationBakeModel* model) {
    return model ? model->getAimationName() : std::string();
}

bool ZyrBakeNode::stopCurrentAnimation() {
    if (_currentAnimationFinished) return false;
    _currentAnimationFinished = true;
    _currentAnimationPaused = false;
    report(ZBN_STOP, nameOf(_model));
    return true;
}

bool ZyrBakeNode::pauseCurrentAnimation() {
    if (_currentAnimationFinished) return false;
    _currentAnimationPaused = true;
    report(ZBN_PAUSE, nameOf(_model));
    return true;
}

bool ZyrBakeNode::resumeCurrentAnimation() {
    if (_currentAnimationFinished) return false;
    _currentAnimationPaused = false;
    report(ZBN_RESUME, nameOf(_model));
    return true;
}

void ZyrBakeNode::handleEvent(const EventCallBack& callback) {
    for (const int frame : std::exchange(_eventFrames, {})) cancel(ZyrAnimationBakeModel::eventKey(frame));
    _eventListener = callback;
    if (!_model) return;
    for (const EventMD& event : _model->getEventArr()) _eventFrames.push_back(event.frame);
    _model->handleEventByFrame(this, callback);
}

// Each round of a loop has its events. Those at the end of the last one may still be pending: they come now.
void ZyrBakeNode::handleEventsOfNextRound() {
    const EventCallBack listener = _eventListener;
    if (!listener) return;
    std::vector<std::string> pending;
    for (const EventMD& event : _model->getEventArr())
        if (isSet(ZyrAnimationBakeModel::eventKey(event.frame)))
            pending.insert(pending.end(), event.eventNames.begin(), event.eventNames.end());
    handleEvent(listener);
    const RefPtr<ZyrBakeNode> held(this);
    for (const std::string& name : pending) listener(name);
}

// --- The clock ---

void ZyrBakeNode::startAutoDraw() {
    _selfDraw = true;
    if (every(kUpdate, 0, [this](float seconds) { update(seconds); })) _ownsUpdate = true;
}

void ZyrBakeNode::stopAutoDraw() {
    if (_ownsUpdate) cancel(kUpdate);
    _ownsUpdate = false;
}

void ZyrBakeNode::update(float seconds) {
    if (_selfDraw) updateSelfFunc(seconds, false);
}

void ZyrBakeNode::setClock(float clock) {
    if (!std::isfinite(clock)) clock = 1;
    _realCurrentBakeFrame = clock;
    _currentBakeFrame = std::max(bake::wholePart(std::min(std::floor(clock) + 1.f, float(_totalBakeFrame))), 1);
    // Past the last frame it stays there.
    _bakeFrameFraction = clock >= float(_totalBakeFrame) ? 1 : clock - std::floor(clock);
}

// The frame whose picture counts. A clock that stands exactly on a frame shows that one, not the next.
int ZyrBakeNode::shownFrame() const {
    return _bakeFrameFraction == 0 && _currentBakeFrame > 1 ? _currentBakeFrame - 1 : _currentBakeFrame;
}

void ZyrBakeNode::updateSelfFunc(float seconds, bool jump) {
    if (!_model) return;
    updateAttachNodes(seconds, jump);
    if (!_model || _currentAnimationFinished) return;
    if (!_currentAnimationPaused) setClock(_realCurrentBakeFrame + float(_model->getCurrentFrameRate()) * seconds);
    if (_realCurrentBakeFrame < float(_totalBakeFrame - 1) + _model->getLastDrawOverTime()) return;

    if (_model->isMixAnimation()) return finishMix();
    const float past = _realCurrentBakeFrame - std::floor(_realCurrentBakeFrame);
    if (!_isLoop) {
        _currentAnimationFinished = true;
        _currentBakeFrame = std::max(_totalBakeFrame, 1);
        report(ZBN_FINISH, nameOf(_model));
    } else if (jump) {
        _currentBakeFrame = int(std::fmod(std::floor(_realCurrentBakeFrame), float(std::max(_totalBakeFrame, 1)))) + 1;
        _bakeFrameFraction = past;
    } else {
        setClock(past + 1);
        handleEventsOfNextRound();
    }
}

void ZyrBakeNode::finishMix() {
    const RefPtr<ZyrAnimationBakeModel> mix = _model;
    setModel(static_cast<ZyrMixAnimationBakeModel*>(mix.get())->getNextAnimation());
    _currentAnimationFinished = _currentAnimationPaused = false;
    handleEvent(_eventCallBack);
    report(ZBN_MIX_FINISH, mix->getAimationName());
}

// A listener may change who is carried, and then the rest waits for the next frame.
void ZyrBakeNode::updateAttachNodes(float seconds, bool jump) {
    for (auto& [slotName, node] : _attachNodes) {
        if (const RefPtr<ZyrBakeNode> held = node.get()) held->updateSelfFunc(seconds, jump);
        if (!_attachNodesChanged) continue;
        _attachNodesChanged = false;
        return;
    }
}

// --- Drawing ---

void ZyrBakeNode::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (_selfDraw) doFirstUpdates();
    if (_selfDraw) drawSelfFunc(renderer, transform, flags);
}

// Also those of carried figures, before anything is drawn: their listeners may play on any of us.
void ZyrBakeNode::doFirstUpdates() {
    if (_model && std::exchange(_firstUpdatePending, false)) updateSelfFunc(0, false);
    for (size_t i = 0; i < _attachNodes.size(); ++i) {
        const RefPtr<ZyrBakeNode> carried = std::next(_attachNodes.begin(), long(i))->second.get();
        if (carried) carried->doFirstUpdates();
    }
}

Vec2 ZyrBakeNode::getSpeechPos() const {
    if (!_model || _model->isMixAnimation()) return _speechPos;
    for (const auto& [key, slot] : _model->getSlotArr()) {
        if (slot->getSlotName() != kSpeechSlot || slot->getFrameSkip(shownFrame())) continue;
        BKAE_FRAME_PLAY play;
        play.verts.resize(size_t(slot->getVertCount()));
        slot->getTriangles(shownFrame(), play, fatherOffset(), _bakeFrameFraction, play.verts.data(), true);
        noteSpeechPos({play.verts.data(), play.indices, play.vertCount, play.indexCount});
    }
    return _speechPos;
}

bool ZyrBakeNode::animationIsInscreen() {
    constexpr float kMargin = 100;
    if (!_model) return _inScreen = false;
    // The "sub size" has its corners the other way round.
    const Vec2 highest = _model->getLeftBottomSubSizePos(), lowest = _model->getRightTopSubSizePos();
    const Rect box = boxInWorld({_flipX ? -highest.x : lowest.x, lowest.y, highest.x - lowest.x, highest.y - lowest.y});
    const Size window = stage().getVisibleSize();
    return _inScreen = box.right() >= -kMargin && box.top() >= -kMargin && box.left() <= window.width + kMargin &&
                       box.bottom() <= window.height + kMargin;
}

void ZyrBakeNode::drawSelfFunc(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!_model) return;
    if (!_inScreen || _currentBakeFrame % 5 == 0) animationIsInscreen();
    if (!_inScreen) return;

    Mat4 mirrored;
    if (_flipX) {
        mirrored = transform;
        for (int i = 0; i < 3; ++i) mirrored.m[i] = -mirrored.m[i];
    }
    if (_model->isMixAnimation())
        drawMixBake(renderer, transform, _flipX ? mirrored : transform, flags);
    else
        drawBake(renderer, transform, _flipX ? mirrored : transform, flags);
}

// Carried figures mirror themselves, so they get the plain transform.
void ZyrBakeNode::drawBake(Renderer& renderer, const Mat4& plain, const Mat4& transform, uint32_t flags) {
    const Vec2 offset = fatherOffset();
    const int frame = shownFrame(), count = _model->getSlotCount();
    Texture* texture = _texture;
    for (int i = 0; i < count; ++i) {
        const ZyrSlotBakeModel* slot = _model->getSlotByDrawOrder(i, _currentBakeFrame, _drawOrderCursor);
        if (!slot) continue;
        BKAE_FRAME_PLAY& play = _framePlays[size_t(slot->getSlotIndex())];
        if (play.attachBeforeSlot) drawAttachNode(play.slotName, renderer, plain, flags);
        if (!slot->slotShoudBeDrawSlot() || slot->getFrameSkip(frame)) continue;
        if (!texture) texture = slot->getTexture(frame);

        Vertex* vertices = _vertMap.data() + play.vertBufferIndex;
        slot->getTriangles(frame, play, offset, _bakeFrameFraction, vertices, true);
        const BlendFunc blend = slot->getBlendFunc(frame);
        if (const Color4 color = faded(play.color, blend); vertices->color != color)
            for (int v = 0; v < play.vertCount; ++v) vertices[v].color = color;
        submit(renderer, play.slotName, texture, blend, {vertices, play.indices, play.vertCount, play.indexCount},
               transform, flags);
    }
}

void ZyrBakeNode::drawMixBake(Renderer& renderer, const Mat4& plain, const Mat4& transform, uint32_t flags) {
    auto* mix = static_cast<ZyrMixAnimationBakeModel*>(_model.get());
    const Vec2 offset = fatherOffset();
    for (const int key : mix->getMixBakeFrameArrAllKey()) {
        if (_attachNodes.contains(mix->getSlotName(key))) drawAttachNode(mix->getSlotName(key), renderer, plain, flags);
        const BlendFunc blend = mix->getBlendFunc(key);
        for (Vertex& vertex : mix->getVertices(key, _realCurrentBakeFrame)) {
            vertex.position.x += offset.x;
            vertex.position.y += offset.y;
            vertex.color = faded(vertex.color, blend);
        }
        submit(renderer, mix->getSlotName(key), _texture ? _texture.get() : mix->getTexture(key), blend,
               mix->getTriangles(key), transform, flags);
    }
}

void ZyrBakeNode::drawAttachNode(const std::string& slotName, Renderer& renderer, const Mat4& transform,
                                 uint32_t flags) {
    const auto entry = _attachNodes.size() == 1 ? _attachNodes.begin() : _attachNodes.find(slotName);
    ZyrBakeNode* node = entry == _attachNodes.end() ? nullptr : entry->second.get();
    if (node) node->drawSelfFunc(renderer, transform, flags);
}

void ZyrBakeNode::submit(Renderer& renderer, const std::string& slotName, Texture* texture, BlendFunc blend,
                         const Triangles& triangles, const Mat4& transform, uint32_t flags) {
    if (slotName == kSpeechSlot) noteSpeechPos(triangles);
    if (texture && triangles.vertexCount > 0)
        CommandBuff::getInstance()->addCommand(renderer, getGlobalZ(), texture, getProgramState(), blend, triangles,
                                               transform, flags);
}

void ZyrBakeNode::noteSpeechPos(const Triangles& triangles) const {
    if (triangles.vertexCount <= 0) return;
    Vec2 sum;
    for (int i = 0; i < triangles.vertexCount; ++i)
        sum = sum + Vec2(triangles.vertices[i].position.x, triangles.vertices[i].position.y);
    _speechPos = sum / float(triangles.vertexCount);
    if (_flipX) _speechPos.x = -_speechPos.x;
}

// Premultiplied pictures fade in all their colours.
Color4 ZyrBakeNode::faded(Color4 color, BlendFunc blend) const {
    const int opacity = getDisplayedOpacity();
    if (opacity == 255) return color;
    const auto part = [opacity](uint8_t value) { return uint8_t(value * opacity / 255); };
    if (blend.src != BlendFunc::premultiplied().src) return {color.r, color.g, color.b, part(color.a)};
    return {part(color.r), part(color.g), part(color.b), part(color.a)};
}

void ZyrBakeNode::mergeTwoVert(Vertex* a, const Vertex* b, int count, Vec2 offset) const {
    const float share = _bakeFrameFraction;
    const bool colored = count > 0 && a->color != b->color;
    for (int i = 0; i < count; ++i) {
        a[i].position.x += offset.x + share * (b[i].position.x - a[i].position.x);
        a[i].position.y += offset.y + share * (b[i].position.y - a[i].position.y);
        if (colored) a[i].color = bake::between(a[i].color, b[i].color, share);
    }
}

// --- Figures that belong together ---

void ZyrBakeNode::addAttachNodeBeforeSlot(const std::string& slotName, ZyrBakeNode* node) {
    if (!node || node == this || node->carries(this)) return;
    node->_selfDraw = false;
    auto& entry = _attachNodes[slotName];
    if (!entry) entry = node;
    markAttachSlots();
    _attachNodesChanged = true;
}

bool ZyrBakeNode::carries(const ZyrBakeNode* node) const {
    return std::ranges::any_of(_attachNodes, [node](const auto& entry) {
        const ZyrBakeNode* carried = entry.second.get();
        return carried && (carried == node || carried->carries(node));
    });
}

void ZyrBakeNode::removeAttachNode(const std::string& slotName) {
    const auto entry = _attachNodes.find(slotName);
    if (entry == _attachNodes.end()) return;
    if (ZyrBakeNode* node = entry->second) node->_selfDraw = true;
    _attachNodes.erase(entry);
    markAttachSlots();
    _attachNodesChanged = true;
}

void ZyrBakeNode::removeAllAttachNode() {
    for (auto& [slotName, node] : _attachNodes)
        if (node) node->_selfDraw = true;
    _attachNodes.clear();
    markAttachSlots();
    _attachNodesChanged = true;
}

void ZyrBakeNode::addFatherNodeBindMove(const std::string& boneName, ZyrBakeNode* father) {
    if (!father || boneName.empty()) return;
    _fatherNode = father;
    _fatherBoneName = boneName;
    _fatherBoneIndex = -1;
}

void ZyrBakeNode::removeFatherNode() {
    _fatherNode = nullptr;
    _fatherBoneName.clear();
}

Vec2 ZyrBakeNode::fatherOffset() const {
    const ZyrBakeNode* father = _fatherNode;
    if (!father) return {};
    if (_fatherBoneIndex < 0 || _fatherModelNumber != father->_modelNumber) {
        _fatherBoneIndex = father->getFatherBoneOffsetIndex(_fatherBoneName);
        _fatherModelNumber = father->_modelNumber;
    }
    return _disPos + (_fatherBoneIndex < 0 ? father->getFatherBoneOffset(_fatherBoneName)
                                           : father->getFatherBoneOffsetByIndex(_fatherBoneIndex));
}

int ZyrBakeNode::getFatherBoneOffsetIndex(const std::string& boneName) const {
    return _model ? _model->getBoneAttachsSearchIndex(boneName) : -1;
}

// A bone moves between two frames just as the pictures do. Mixes begin at frame 0, animations at 1.
template <class Point> Vec2 ZyrBakeNode::bonePointNow(Point pointAt) const {
    if (!_model) return {};
    const int before = _currentBakeFrame - (_model->isMixAnimation() ? 1 : 2);
    if (before < 0) return pointAt(0);
    const Vec2 from = pointAt(before);
    return from + (pointAt(before + 1) - from) * _bakeFrameFraction;
}

Vec2 ZyrBakeNode::getFatherBoneOffset(const std::string& boneName) const {
    return bonePointNow([&](int frame) { return _model->getABakeModePoint(boneName, frame); });
}

Vec2 ZyrBakeNode::getFatherBoneOffsetByIndex(int index) const {
    return bonePointNow([&](int frame) { return _model->getABakeModePoint(index, frame); });
}
