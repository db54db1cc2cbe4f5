// What VorbelZyrManager finds and changes in the scene, for its scripts and for game code.

#include "engine/controls/Control.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/zyream/script/ScriptPort.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/waiters/TimelineWaiters.h"

using namespace engine;

namespace zyream {

namespace {

// A node's position is in its parent's space, so the parent converts it. A null node gives (0, 0)
// and leaves the error as it is, because the lookup that returned null has already filled it in. A
// node without a parent gives (0, 0) with an error of its own.
Vec2 placeInWorld(const Node* node, VorbelErrorInfo& error) {
    if (!node) return {};
    if (const Node* parent = node->getParent()) return parent->toWorld(node->getPosition());
    error = {2, "没有找到父节点无法转化为世界坐标"};
    return {};
}

}   // namespace

// --- Finding ---

Node* VorbelZyrManager::getNodeByKey(Text key, VorbelErrorInfo& error) const {
    // An entry whose node is null counts as missing, so the caller gets either a node or null with
    // error 2. The error is written only on failure and not cleared on success; the caller has to
    // pass in a fresh one to tell the two apart.
    const auto found = _namedNodes.find(key);
    if (found != _namedNodes.end() && found->second) return found->second;
    error = {2, "没找到【" + getVorbelId() + "】中的【" + key + "】节点"};
    return nullptr;
}

Control* VorbelZyrManager::getControlByKey(Text key, VorbelErrorInfo& error) const {
    // A node that exists but is no Control also gives null, and then without an error. Test the
    // pointer, not the error.
    return dynamic_cast<Control*>(getNodeByKey(key, error));
}

VorbelZyrManager* VorbelZyrManager::getVorbelZyrManagerByPath(Text path, VorbelErrorInfo& error) const {
    if (VorbelZyrManager* found = _subManagers.find(path)) return found;
    error = {2, "找不到这个路径[" + path + "]对应的zyr文件"};
    return nullptr;
}

Node* VorbelZyrManager::getSubzyrNodeByKey(Text path, Text key, VorbelErrorInfo& error) const {
    // Either step can fail: the error names the path if the scene is missing, or the key if the
    // scene has no such node.
    const VorbelZyrManager* scene = getVorbelZyrManagerByPath(path, error);
    return scene ? scene->getNodeByKey(key, error) : nullptr;
}

Control* VorbelZyrManager::getSubzyrControlByKey(Text path, Text key, VorbelErrorInfo& error) const {
    // Looks the path up directly instead of through getVorbelZyrManagerByPath(), since a missing
    // scene is reported here with a different text.
    if (const VorbelZyrManager* scene = _subManagers.find(path)) return scene->getControlByKey(key, error);
    error = {2, "[" + path + "] 子zyr不存在"};
    return nullptr;
}

ZYRAnimationManager* VorbelZyrManager::getSubZYRAnimationManager(Text path) const {
    // An unknown path gives null with no error, as there is nowhere to report it.
    const VorbelZyrManager* scene = _subManagers.find(path);
    return scene ? scene->getZYRAnimationManager() : nullptr;
}

float VorbelZyrManager::getNodeGlobalPostionX(Text key, VorbelErrorInfo& error) const {
    // A failed lookup returns 0, which is also a valid coordinate; only the error tells them
    // apart. The other three coordinate getters work the same way.
    return placeInWorld(getNodeByKey(key, error), error).x;
}

float VorbelZyrManager::getNodeGlobalPostionY(Text key, VorbelErrorInfo& error) const {
    return placeInWorld(getNodeByKey(key, error), error).y;
}

float VorbelZyrManager::getSubzyrNodeGlobalPostionX(Text path, Text key, VorbelErrorInfo& error) const {
    return placeInWorld(getSubzyrNodeByKey(path, key, error), error).x;
}

float VorbelZyrManager::getSubzyrNodeGlobalPostionY(Text path, Text key, VorbelErrorInfo& error) const {
    return placeInWorld(getSubzyrNodeByKey(path, key, error), error).y;
}

// --- Changing ---

void VorbelZyrManager::showNode(Text key, VorbelErrorInfo& error) const {
    if (Node* node = getNodeByKey(key, error)) node->setVisible(true);
}

void VorbelZyrManager::setLabelTitle(Text key, Text text, VorbelErrorInfo& error) const {
    // A node of another type is left as it is, without an error; only a missing key is reported.
    // zyrProgressBar() does the same for a node that is no progress bar.
    if (auto* label = dynamic_cast<Label*>(getNodeByKey(key, error))) label->setString(text);
}

void VorbelZyrManager::setSubzyrLabelTitle(Text path, Text key, Text text, VorbelErrorInfo& error) const {
    if (const auto* scene = getVorbelZyrManagerByPath(path, error)) scene->setLabelTitle(key, text, error);
}

void VorbelZyrManager::zyrProgressBar(Text key, float percentage, VorbelErrorInfo& error) const {
    if (auto* bar = dynamic_cast<ProgressNode*>(getNodeByKey(key, error))) bar->setPercentage(percentage);
}

void VorbelZyrManager::subzyrProgressBar(Text path, Text key, float percentage, VorbelErrorInfo& error) const {
    if (const auto* scene = getVorbelZyrManagerByPath(path, error)) scene->zyrProgressBar(key, percentage, error);
}

void VorbelZyrManager::setSpriteImage(Text key, Text image, VorbelErrorInfo& error) const {
    Node* node = getNodeByKey(key, error);
    if (!node) return;
    Texture* texture = textures().addImage(image);
    // A placeholder counts as a failure, so the sprite keeps its old picture and the script gets
    // an error. The picture is looked up before the node's type is tested: a bad image name is
    // reported even for a node that is no sprite, while a good one changes nothing there.
    if (!texture || textures().isPlaceholder(texture)) {
        error = {2, "[" + image + "] 没有找到这个纹理"};
    } else if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        sprite->setTexture(texture);
    }
}

void VorbelZyrManager::setSubzyrSpriteImage(Text path, Text key, Text image, VorbelErrorInfo& error) const {
    if (const auto* scene = getVorbelZyrManagerByPath(path, error)) scene->setSpriteImage(key, image, error);
}

void VorbelZyrManager::setSpritePlist(Text key, Text sheet, Text name, VorbelErrorInfo& error) const {
    Node* node = getNodeByKey(key, error);
    if (!node) return;
    SpriteFrame* frame = spriteFrames().find(name, {sheet});
    // The sheet is added only when the first search misses, so a frame already at hand costs one
    // lookup. Both searches name this sheet alone, so a frame of the same name in another sheet
    // isn't asked for.
    if (!frame && spriteFrames().addSheet(sheet)) frame = spriteFrames().find(name, {sheet});
    if (!frame) {
        error = {2, "[" + sheet + "] [" + name + "] 没有找到这个纹理"};
    } else if (auto* sprite = dynamic_cast<Sprite*>(node)) {
        sprite->setSpriteFrame(frame);
    }
}

void VorbelZyrManager::setSubzyrSpritePlist(Text path, Text key, Text sheet, Text name, VorbelErrorInfo& error) const {
    if (const auto* scene = getVorbelZyrManagerByPath(path, error)) scene->setSpritePlist(key, sheet, name, error);
}

// --- Playing ---

void VorbelZyrManager::playTimeLine(int id) {
    // The manager's current animation index goes along as the tag of the run.
    playOneTimeLine(id, getAnimIndex());
}

void VorbelZyrManager::playOneTimeLine(int id, int tag) {
    // The local reference holds the timelines until the call returns, even if the member is
    // changed or this manager goes away meanwhile. A scene without timelines does nothing.
    if (const RefPtr<ZYRAnimationManager> timelines = _animationManager) timelines->runAnimationsWithTag(id, tag);
}

void VorbelZyrManager::playSubzyrTimeLine(Text path, int id, VorbelErrorInfo& error) const {
    if (VorbelZyrManager* scene = getVorbelZyrManagerByPath(path, error)) scene->playTimeLine(id);
}

void VorbelZyrManager::stopTimeLine() {
    // Held for the length of the call, as in playOneTimeLine().
    if (const RefPtr<ZYRAnimationManager> timelines = _animationManager) timelines->stopAllNodeAction();
}

void VorbelZyrManager::stopSubzyrTimeLine(Text path, VorbelErrorInfo& error) const {
    if (VorbelZyrManager* scene = getVorbelZyrManagerByPath(path, error)) scene->stopTimeLine();
}

void VorbelZyrManager::nodeSetAnimAction(Text key, Text file, Vec2 start, Vec2 end, VorbelErrorInfo& error) const {
    // The callback is empty, so no step of a script hangs on this flight.
    if (Node* node = getNodeByKey(key, error))
        Flight{file, start, end}.run(
            node, [] {}, error);
}

// --- Ads and sounds ---

bool VorbelZyrManager::rewardVideoIsLoad(Text page) const {
    // The game may not have plugged in this function; the answer is then false instead of a call
    // to an empty function.
    const auto& hasVideo = ScriptPort::plug().hasVideo;
    return hasVideo && hasVideo(page);
}

void VorbelZyrManager::playWiseSound(Text bankFile, Text event, VorbelErrorInfo& error) const {
    const auto& post = ScriptPort::plug().postEventByBnk;
    // Without a plugged-in sound function the request is dropped, and the script sees no error.
    if (!post) return;
    const ScriptPort::Posted posted = post(bankFile, event);
    const std::string what = "【" + bankFile + "】【" + event + "】,";
    // An error outranks a warning: if both are set, only the error is reported, with code 2. A
    // warning alone gives code 1, and one such as "Tip: x" leaves the script's error untouched.
    if (!posted.error.empty()) {
        error = {2, "播放Wise声音失败" + what + "错误原因 : " + posted.error};
    } else if (!posted.warning.empty() && !posted.warning.starts_with("Tip:")) {   // a tip isn't about a fault
        error = {1, "播放Wise声音异常" + what + "异常原因 : " + posted.warning};
    }
}

}   // namespace zyream
