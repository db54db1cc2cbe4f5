/*
 * Drives three baked skeleton nodes that share one bake file, and shows either the whole body or
 * the two halves. PlayAnimation stores the config first, since playHalves reads it and the
 * listener is given its name. Reports of the nodes run through _bakeNodeCallBack, which drops them
 * while _stopping is set: during PlayAnimation, and while stopCurrentAnimation halts the nodes
 * before it sends one stop of its own.
 */
#include "game/base_world/characters/figure/RCharacterAni.h"

#include "game/audio/ZyrWise.h"
#include "game/base_world/characters/CharacterNames.h"
#include "game/skeletal_bake/ZyrSpineBakeManage.h"

#include <algorithm>

namespace bworld {

RCharacterAni* RCharacterAni::create(const std::string& bakeFile) {
    return engine::createRef<RCharacterAni>(bakeFile);
}

bool RCharacterAni::init(const std::string& bakeFile) {
    if (!init()) return false;
    setCascadeOpacityEnabled(true);
    _bakeFile = bakeFile;
    _lower = addPart(half::kLower, RCharacterAni_Part::lower);
    _upper = addPart(half::kUpper, RCharacterAni_Part::upper);
    _whole = addPart(half::kWhole, RCharacterAni_Part::whole);
    const auto sound = [](const std::string& event) { ZyrWise::getInstance()->postEvent(event, true, {}); };
    // The upper half gets no sound callback here, so only the other two post their events.
    _lower.node->setEventCallBack(sound);
    _whole.node->setEventCallBack(sound);
    return true;
}

RCharacterAni::Part RCharacterAni::addPart(const char* spineId, RCharacterAni_Part part) {
    ZyrBakeNode* node = ZyrBakeNode::create(_bakeFile);
    node->setBakeSpineID(spineId);
    node->setZBNListener([this, part](const std::string&, ZBN_STATE state) { _bakeNodeCallBack(part, state); });
    add(node);
    return {node};
}

bool RCharacterAni::hasAnimation(const std::string& name) const {
    return ZyrSpineBakeManage::getInstance()->getAnimateByName(_bakeFile, name) != nullptr;
}

void RCharacterAni::PlayAnimation(const RCharAniConfig& config, bool wholeBody) {
    _config = config;
    setFlipX(config.flipX);
    _whole.node->setVisible(wholeBody);
    _upper.node->setVisible(!wholeBody);
    _lower.node->setVisible(!wholeBody);
    _stopping = true;
    // The whole body is played from the upper half's name and loop flag; lowerAnim and lowerLoop
    // aren't read then.
    if (wholeBody)
        _whole.play(config.upperAnim, config.upperLoop);
    else
        playHalves();
    _stopping = false;
}

void RCharacterAni::playHalves() {
    ZyrBakeNode *upper = _upper.node, *lower = _lower.node;
    upper->removeFatherNode();
    upper->addFatherNodeBindMove(_config.bone, lower);
    upper->setDisPos(_config.offset);
    // The lower half starts first, because the upper one may take over its current frame below.
    _lower.play(_config.lowerAnim, _config.lowerLoop);
    // Clears the old attachment before a new one is made, so that the legs aren't attached twice;
    // with an empty slot they stay unattached.
    upper->removeAllAttachNode();
    if (!_config.slot.empty()) upper->addAttachNodeBeforeSlot(_config.slot, lower);
    // play stands first in the condition, so the upper half gets its turn even without syncFrame.
    // The frame is matched only when it started anew; an animation that runs on keeps its own
    // frame.
    if (_upper.play(_config.upperAnim, _config.upperLoop) && _config.syncFrame)
        upper->updateRealCurrentBakeFrame(lower->getRealCurrentBakeFrame());
}

bool RCharacterAni::Part::play(const std::string& name, bool loop) {
    if (name.empty()) return false;
    // The same name again, neither finished nor paused, runs on without a jump to its start; only
    // its loop flag is updated.
    const bool startsAnew = name != animation || node->IscurrentAnimationFinished() || node->currentAnimationIsPaused();
    animation = name;
    if (startsAnew) node->playAnimation(name, loop);
    node->updateLoop(loop);
    return startsAnew;
}

bool RCharacterAni::stopCurrentAnimation(RCharacterAni_Part part) {
    using enum RCharacterAni_Part;
    bool allPlayed = true;
    _stopping = true;
    // &= calls the node even when allPlayed is already false, so a first half that answers false
    // doesn't keep the second from being stopped.
    if (part == upper || part == upperAndLower) allPlayed &= _upper.node->stopCurrentAnimation();
    if (part == lower || part == upperAndLower) allPlayed &= _lower.node->stopCurrentAnimation();
    if (part == whole) allPlayed &= _whole.node->stopCurrentAnimation();
    _stopping = false;
    // Sent after the flag is cleared, or it would be dropped. Stopping upperAndLower thus gives
    // one report, not one for each half.
    _bakeNodeCallBack(part, ZBN_STOP);
    return allPlayed;
}

bool RCharacterAni::pauseCurrentAnimation() {
    bool all = true;
    for (const Part* part : {&_upper, &_lower, &_whole}) all &= part->node->pauseCurrentAnimation();
    return all;
}

bool RCharacterAni::resumeCurrentAnimation() {
    bool all = true;
    for (const Part* part : {&_upper, &_lower, &_whole}) all &= part->node->resumeCurrentAnimation();
    return all;
}

bool RCharacterAni::currentAnimationIsPaused() const {
    return std::ranges::any_of(std::initializer_list<const Part*>{&_upper, &_lower, &_whole},
                               [](const Part* part) { return part->node->currentAnimationIsPaused(); });
}

void RCharacterAni::setFlipX(bool flip) {
    _flipX = flip;
    for (const Part* part : {&_lower, &_upper, &_whole}) part->node->setFlipX(flip);
}

void RCharacterAni::setTexture(engine::Texture* texture) {
    for (const Part* part : {&_lower, &_upper, &_whole}) part->node->setTexture(texture);
}

engine::Vec2 RCharacterAni::getSpeechPos() const {
    return (_whole.node->isVisible() ? _whole : _upper).node->getSpeechPos();
}

void RCharacterAni::_bakeNodeCallBack(RCharacterAni_Part part, ZBN_STATE state) {
    if (!_stopping && _listener) _listener(_config.name, state, part);
}

}   // namespace bworld
