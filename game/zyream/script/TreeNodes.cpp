// What scripts see and change of the nodes on the stage.

#include "engine/controls/Control.h"
#include "engine/sprites/ProgressNode.h"
#include "engine/sprites/Sprite.h"
#include "engine/text/Label.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

using namespace engine;
using zyream::VorbelZyrManager;

namespace zyr {

namespace {

void show(Node& node, VorbelErrorInfo&) {
    node.setVisible(true);
}

void hide(Node& node, VorbelErrorInfo&) {
    node.setVisible(false);
}

bool isHidden(Node& node, VorbelErrorInfo&) {
    return !node.isVisible();
}

float getX(Node& node, VorbelErrorInfo&) {
    return node.getPositionX();
}

float getY(Node& node, VorbelErrorInfo&) {
    return node.getPositionY();
}

Vec2 placeOnScreen(Node& node, VorbelErrorInfo& error) {
    if (const Node* parent = node.getParent()) return parent->toWorld(node.getPosition());
    error = {2, "没有找到父节点无法转化为世界坐标"};
    return {};
}

float getGlobalX(Node& node, VorbelErrorInfo& error) {
    return placeOnScreen(node, error).x;
}

float getGlobalY(Node& node, VorbelErrorInfo& error) {
    return placeOnScreen(node, error).y;
}

auto turn(float degrees) {
    return [degrees](Node& node, VorbelErrorInfo&) { node.setRotation(degrees); };
}

// These leave nodes of another kind alone.

auto enable(bool enabled) {
    return [enabled](Node& node, VorbelErrorInfo&) {
        if (auto* control = dynamic_cast<Control*>(&node)) control->setEnabled(enabled);
    };
}

auto write(const std::string& text) {
    return [&text](Node& node, VorbelErrorInfo&) {
        if (auto* label = dynamic_cast<Label*>(&node)) label->setString(text);
    };
}

auto fill(float percentage) {
    return [percentage](Node& node, VorbelErrorInfo&) {
        if (auto* bar = dynamic_cast<ProgressNode*>(&node)) bar->setPercentage(percentage);
    };
}

void setSpriteImage(Node& node, const std::string& image, VorbelErrorInfo& error) {
    Texture* texture = textures().addImage(image);
    if (!texture || textures().isPlaceholder(texture)) {
        error = {2, "[" + image + "] 没有找到这个纹理"};
    } else if (auto* sprite = dynamic_cast<Sprite*>(&node)) {
        sprite->setTexture(texture);
    }
}

void setSpriteFrame(Node& node, const std::string& sheet, const std::string& name, VorbelErrorInfo& error) {
    SpriteFrame* frame = spriteFrames().find(name, {sheet});
    if (!frame && spriteFrames().addSheet(sheet)) frame = spriteFrames().find(name, {sheet});
    if (!frame) {
        error = {2, "[" + sheet + "] [" + name + "] 没有找到这个纹理"};
    } else if (auto* sprite = dynamic_cast<Sprite*>(&node)) {
        sprite->setSpriteFrame(frame);
    }
}

}   // namespace

Node* ZyrBehaviacTree::findNode(const std::string* path, Text key, VorbelErrorInfo& error) {
    const VorbelZyrManager* scene = path ? _manager->getVorbelZyrManagerByPath(*path, error) : _manager.get();
    return scene ? scene->getNodeByKey(key, error) : nullptr;
}

template <class F> void ZyrBehaviacTree::change(Text block, const std::string* path, Text key, F change) {
    onTreeStepStart(block);
    VorbelErrorInfo error;
    if (Node* node = findNode(path, key, error)) change(*node, error);
    processError(block, error);
}

// 0 or false for a missing node.
template <class F> auto ZyrBehaviacTree::look(const std::string* path, Text key, F look) {
    return ask([&](VorbelErrorInfo& error) {
        Node* node = findNode(path, key, error);
        return node ? look(*node, error) : decltype(look(*node, error))();
    });
}

void ZyrBehaviacTree::showNode(Text block, Text key) {
    change(block, nullptr, key, show);
}

void ZyrBehaviacTree::hiddenNode(Text block, Text key) {
    change(block, nullptr, key, hide);
}

void ZyrBehaviacTree::showZyrNode(Text block, Text path, Text key) {
    change(block, &path, key, show);
}

void ZyrBehaviacTree::hiddenZyrNode(Text block, Text path, Text key) {
    change(block, &path, key, hide);
}

void ZyrBehaviacTree::showSelf(Text block) {
    onTreeStepStart(block);
    if (Node* root = _manager->getRootNode()) root->setVisible(true);
}

void ZyrBehaviacTree::hiddenSelf(Text block) {
    onTreeStepStart(block);
    if (Node* root = _manager->getRootNode()) root->setVisible(false);
}

bool ZyrBehaviacTree::isHiddenNode(Text key) {
    return look(nullptr, key, isHidden);
}

bool ZyrBehaviacTree::isHiddenZyrNode(Text path, Text key) {
    return look(&path, key, isHidden);
}

float ZyrBehaviacTree::nodeGetPosX(Text key) {
    return look(nullptr, key, getX);
}

float ZyrBehaviacTree::nodeGetPosY(Text key) {
    return look(nullptr, key, getY);
}

float ZyrBehaviacTree::sceneNodeGetPosX(Text path, Text key) {
    return look(&path, key, getX);
}

float ZyrBehaviacTree::sceneNodeGetPosY(Text path, Text key) {
    return look(&path, key, getY);
}

float ZyrBehaviacTree::nodeGetGlobalPosX(Text key) {
    return look(nullptr, key, getGlobalX);
}

float ZyrBehaviacTree::nodeGetGlobalPosY(Text key) {
    return look(nullptr, key, getGlobalY);
}

float ZyrBehaviacTree::sceneNodeGetGlobalPosX(Text path, Text key) {
    return look(&path, key, getGlobalX);
}

float ZyrBehaviacTree::sceneNodeGetGlobalPosY(Text path, Text key) {
    return look(&path, key, getGlobalY);
}

Vec2 ZyrBehaviacTree::pointOf(Text xVar, Text yVar) {
    const float x = getLocalTreeFloat(xVar);
    return {x, getLocalTreeFloat(yVar)};
}

void ZyrBehaviacTree::place(Text block, const std::string* path, Text key, Text xVar, Text yVar) {
    change(block, path, key, [&](Node& node, VorbelErrorInfo&) { node.setPosition(pointOf(xVar, yVar)); });
}

void ZyrBehaviacTree::scale(Text block, const std::string* path, Text key, Text xVar, Text yVar) {
    change(block, path, key, [&](Node& node, VorbelErrorInfo&) {
        const Vec2 factors = pointOf(xVar, yVar);
        node.setScale(factors.x, factors.y);
    });
}

void ZyrBehaviacTree::nodeSetPos(Text block, Text key, Text xVar, Text yVar) {
    place(block, nullptr, key, xVar, yVar);
}

void ZyrBehaviacTree::sceneNodeSetPos(Text block, Text path, Text key, Text xVar, Text yVar) {
    place(block, &path, key, xVar, yVar);
}

void ZyrBehaviacTree::setNodeScale(Text block, Text key, Text xVar, Text yVar) {
    scale(block, nullptr, key, xVar, yVar);
}

void ZyrBehaviacTree::setSubzyrNodeScale(Text block, Text path, Text key, Text xVar, Text yVar) {
    scale(block, &path, key, xVar, yVar);
}

void ZyrBehaviacTree::setNodeRotation(Text block, Text key, float degrees) {
    change(block, nullptr, key, turn(degrees));
}

void ZyrBehaviacTree::setSubzyrNodeRotation(Text block, Text path, Text key, float degrees) {
    change(block, &path, key, turn(degrees));
}

void ZyrBehaviacTree::setButtonEnable(Text block, Text key, bool enabled) {
    change(block, nullptr, key, enable(enabled));
}

void ZyrBehaviacTree::setSubzyrButtonEnable(Text block, Text path, Text key, bool enabled) {
    VorbelErrorInfo error;
    if (_manager->getVorbelZyrManagerByPath(path, error)) return change(block, &path, key, enable(enabled));
    onTreeStepStart(block);
    processError(block, {2, "[" + path + "] 子zyr不存在"});
}

void ZyrBehaviacTree::setLabelTitle(Text block, Text key, Text text) {
    change(block, nullptr, key, write(text));
}

void ZyrBehaviacTree::setSceneLabelTitle(Text block, Text path, Text key, Text text) {
    change(block, &path, key, write(text));
}

void ZyrBehaviacTree::zyrProgressBar(Text block, Text key, float percentage) {
    change(block, nullptr, key, fill(percentage));
}

void ZyrBehaviacTree::sceneProgressBar(Text block, Text path, Text key, float percentage) {
    change(block, &path, key, fill(percentage));
}

void ZyrBehaviacTree::setImage(Text block, const std::string* path, Text key, Text imageVar) {
    change(block, path, key,
           [&](Node& node, VorbelErrorInfo& error) { zyr::setSpriteImage(node, getLocalTreeString(imageVar), error); });
}

void ZyrBehaviacTree::setFrame(Text block, const std::string* path, Text key, Text sheetVar, Text frameVar) {
    change(block, path, key, [&](Node& node, VorbelErrorInfo& error) {
        const std::string sheet = getLocalTreeString(sheetVar);
        zyr::setSpriteFrame(node, sheet, getLocalTreeString(frameVar), error);
    });
}

void ZyrBehaviacTree::setSpriteImage(Text block, Text key, Text imageVar) {
    setImage(block, nullptr, key, imageVar);
}

void ZyrBehaviacTree::setSubzyrSpriteImage(Text block, Text path, Text key, Text imageVar) {
    setImage(block, &path, key, imageVar);
}

void ZyrBehaviacTree::setSpritePlist(Text block, Text key, Text sheetVar, Text frameVar) {
    setFrame(block, nullptr, key, sheetVar, frameVar);
}

void ZyrBehaviacTree::setSubzyrSpritePlist(Text block, Text path, Text key, Text sheetVar, Text frameVar) {
    setFrame(block, &path, key, sheetVar, frameVar);
}

}   // namespace zyr
