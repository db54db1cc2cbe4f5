// What scripts see and change of the nodes on the stage.

#include "engine/controls/Control.h"
#include "game/zyream/script/VorbelZyrManager.h"
#include "game/zyream/script/ZyrBehaviacTree.h"

using namespace engine;

namespace zyr {

namespace {

void show(Node& node) {
    node.setVisible(true);
}

void hide(Node& node) {
    node.setVisible(false);
}

// Asked through look, which answers false for a missing node: such a node counts as not hidden.
bool isHidden(Node& node) {
    return !node.isVisible();
}

float getX(Node& node) {
    return node.getPositionX();
}

float getY(Node& node) {
    return node.getPositionY();
}

auto turn(float degrees) {
    // degrees is captured by value, because the lambda is returned and used after turn's own
    // parameter is gone.
    return [degrees](Node& node) { node.setRotation(degrees); };
}

}   // namespace

Node* ZyrBehaviacTree::findNode(const std::string* path, Text key, VorbelErrorInfo& error) {
    // A null path means this tree's own scene; otherwise the key is looked up in the scene at the
    // path. notify uses this too, so a change here also reaches notifications.
    return path ? _manager->getSubzyrNodeByKey(*path, key, error) : _manager->getNodeByKey(key, error);
}

// The base of the calls that alter a node: it runs the given function on the node, or not at all
// if there is none. Inside, the parameter hides the method of the same name, so change(*node)
// calls the function and not this method again. As the template's body is here, other source files
// can't instantiate it.
template <class F> void ZyrBehaviacTree::change(Text block, const std::string* path, Text key, F change) {
    step(block, [&](VorbelErrorInfo& error) {
        if (Node* node = findNode(path, key, error)) change(*node);
    });
}

// 0 or false for a missing node.
template <class F> auto ZyrBehaviacTree::look(const std::string* path, Text key, F look) {
    // The counterpart of change for questions: no block is named, and the function's result goes
    // back through ask to the script.
    return ask([&](VorbelErrorInfo& error) {
        Node* node = findNode(path, key, error);
        // decltype doesn't evaluate its operand, so the null node is never touched there. The
        // empty brackets give the zero of whatever type the function returns: 0 for getX, false
        // for isHidden.
        return node ? look(*node) : decltype(look(*node))();
    });
}

void ZyrBehaviacTree::showNode(Text block, Text key) {
    // A null path selects the tree's own scene; the Zyr variants below pass the address of theirs.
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
    // The root comes straight from the manager, without a key. If there is none, the call has no
    // effect and no error is reported.
    if (Node* root = _manager->getRootNode()) root->setVisible(true);
}

void ZyrBehaviacTree::hiddenSelf(Text block) {
    onTreeStepStart(block);
    if (Node* root = _manager->getRootNode()) root->setVisible(false);
}

bool ZyrBehaviacTree::isHiddenNode(Text key) {
    // False can mean visible or missing, so a script can't tell the two apart by the answer alone.
    return look(nullptr, key, isHidden);
}

bool ZyrBehaviacTree::isHiddenZyrNode(Text path, Text key) {
    return look(&path, key, isHidden);
}

float ZyrBehaviacTree::nodeGetPosX(Text key) {
    // 0 can likewise be a real position or a missing node.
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
    // Doesn't go through look: the manager finds the node and works out the position in one call,
    // so the error is its to fill.
    return ask([&](VorbelErrorInfo& error) { return _manager->getNodeGlobalPostionX(key, error); });
}

float ZyrBehaviacTree::nodeGetGlobalPosY(Text key) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getNodeGlobalPostionY(key, error); });
}

float ZyrBehaviacTree::sceneNodeGetGlobalPosX(Text path, Text key) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getSubzyrNodeGlobalPostionX(path, key, error); });
}

float ZyrBehaviacTree::sceneNodeGetGlobalPosY(Text path, Text key) {
    return ask([&](VorbelErrorInfo& error) { return _manager->getSubzyrNodeGlobalPostionY(path, key, error); });
}

Vec2 ZyrBehaviacTree::pointOf(Text xVar, Text yVar) {
    // Takes names of variables and reads x first, then y. Flights use it as well as positions and
    // scales.
    const float x = getLocalTreeFloat(xVar);
    return {x, getLocalTreeFloat(yVar)};
}

void ZyrBehaviacTree::place(Text block, const std::string* path, Text key, Text xVar, Text yVar) {
    // pointOf is called inside the function given to change, so the variables are read only once
    // the node is found. Flights do it the other way round and read them first.
    change(block, path, key, [&](Node& node) { node.setPosition(pointOf(xVar, yVar)); });
}

void ZyrBehaviacTree::scale(Text block, const std::string* path, Text key, Text xVar, Text yVar) {
    change(block, path, key, [&](Node& node) {
        // Both factors are read before the node is touched. They share Vec2 with positions, though
        // they are not a point.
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
    // Unlike positions and scales, the angle arrives as a number and not as the name of a
    // variable.
    change(block, nullptr, key, turn(degrees));
}

void ZyrBehaviacTree::setSubzyrNodeRotation(Text block, Text path, Text key, float degrees) {
    change(block, &path, key, turn(degrees));
}

void ZyrBehaviacTree::setButtonEnable(Text block, Text key, bool enabled) {
    step(block, [&](VorbelErrorInfo& error) {
        // change would hand over a plain Node, but setEnabled is called on a Control, so the
        // manager is asked for a Control. With a null answer nothing is switched.
        if (Control* button = _manager->getControlByKey(key, error)) button->setEnabled(enabled);
    });
}

void ZyrBehaviacTree::setSubzyrButtonEnable(Text block, Text path, Text key, bool enabled) {
    step(block, [&](VorbelErrorInfo& error) {
        if (Control* button = _manager->getSubzyrControlByKey(path, key, error)) button->setEnabled(enabled);
    });
}

void ZyrBehaviacTree::setLabelTitle(Text block, Text key, Text text) {
    // The text is shown as the script gives it, whereas the image calls below take the name of a
    // variable that holds theirs.
    step(block, [&](VorbelErrorInfo& error) { _manager->setLabelTitle(key, text, error); });
}

void ZyrBehaviacTree::setSceneLabelTitle(Text block, Text path, Text key, Text text) {
    step(block, [&](VorbelErrorInfo& error) { _manager->setSubzyrLabelTitle(path, key, text, error); });
}

void ZyrBehaviacTree::zyrProgressBar(Text block, Text key, float percentage) {
    // The percentage is passed on unchecked, so limits on it are the manager's matter.
    step(block, [&](VorbelErrorInfo& error) { _manager->zyrProgressBar(key, percentage, error); });
}

void ZyrBehaviacTree::sceneProgressBar(Text block, Text path, Text key, float percentage) {
    step(block, [&](VorbelErrorInfo& error) { _manager->subzyrProgressBar(path, key, percentage, error); });
}

void ZyrBehaviacTree::setSpriteImage(Text block, Text key, Text imageVar) {
    // imageVar names a variable; its value, not the name, is what the manager gets.
    step(block, [&](VorbelErrorInfo& error) { _manager->setSpriteImage(key, getLocalTreeString(imageVar), error); });
}

void ZyrBehaviacTree::setSubzyrSpriteImage(Text block, Text path, Text key, Text imageVar) {
    step(block, [&](VorbelErrorInfo& error) {
        _manager->setSubzyrSpriteImage(path, key, getLocalTreeString(imageVar), error);
    });
}

void ZyrBehaviacTree::setSpritePlist(Text block, Text key, Text sheetVar, Text frameVar) {
    step(block, [&](VorbelErrorInfo& error) {
        // The sheet is read before the frame. As two arguments of one call they could be read in
        // either order.
        const std::string sheet = getLocalTreeString(sheetVar);
        _manager->setSpritePlist(key, sheet, getLocalTreeString(frameVar), error);
    });
}

void ZyrBehaviacTree::setSubzyrSpritePlist(Text block, Text path, Text key, Text sheetVar, Text frameVar) {
    step(block, [&](VorbelErrorInfo& error) {
        const std::string sheet = getLocalTreeString(sheetVar);
        _manager->setSubzyrSpritePlist(path, key, sheet, getLocalTreeString(frameVar), error);
    });
}

}   // namespace zyr
