/*
 * Lets callers reach one object, or one block of it, by name. The methods look the object up with
 * getObject and pass the call on to BaseObject, nearly always through ask, and keep no state of
 * their own. A method with a single form goes as a member pointer; one that is called with
 * different arguments goes through a lambda. The setters here don't call markChanged, so noting a
 * change for the next save or rollback is left to the object. Block names are handed on unchecked,
 * so BaseObject decides what an unknown block means.
 */
#include "game/base_world/objects/Ask.h"
#include "game/base_world/objects/ObjectSys.h"

namespace bworld {

using engine::Vec2;

// --- Place, sight and marks ---

Vec2 ObjectSys::getObjectPosition(const std::string& name) const {
    // An unknown name gives the zero vector, which looks the same as a thing that stands at the
    // origin. Where the difference matters, ask getObject first.
    return ask(getObject(name), &BaseObject::getPosition);
}

void ObjectSys::setObjectPosition(const std::string& name, Vec2 position) {
    ask(getObject(name), &BaseObject::setPosition, position);
}

void ObjectSys::setObjectRotate(const std::string& name, float degrees) {
    ask(getObject(name), &BaseObject::setRotateAngle, degrees);
}

void ObjectSys::setObjectScale(const std::string& name, float x, float y) {
    ask(getObject(name), &BaseObject::setScale, x, y);
}

void ObjectSys::setObjectShow(const std::string& name, bool show) {
    // The second argument is fixed to true, so callers that go by name have no say in it.
    ask(getObject(name), &BaseObject::setShow, show, true);
}

bool ObjectSys::isShowByObject(const std::string& name) const {
    return ask(getObject(name), &BaseObject::isShow);
}

void ObjectSys::setObjectsInVisibleGroup(const std::vector<std::string>& names, bool visible) {
    for (const std::string& name : names) {
        // The check also guards the call behind it: an unknown name answers false, so getObject is
        // never null there. With a shown "a", a hidden "b" and an unknown "c", only "a" is
        // changed. It applies to both values of `visible`.
        if (isShowByObject(name)) getObject(name)->setInVisibleGroup(visible);
    }
}

void ObjectSys::setObjectLock(const std::string& name, bool lock) {
    ask(getObject(name), &BaseObject::setLock, lock);
}

bool ObjectSys::isLockByObject(const std::string& name) const {
    // False means either unlocked or unknown.
    return ask(getObject(name), &BaseObject::isLock);
}

void ObjectSys::setObjectArea(const std::string& name, const std::string& area) {
    // loadWhatHasCome compares an object's area name with the area whose files have arrived, so
    // this name also decides when the object loads them.
    ask(getObject(name), &BaseObject::setAreaName, area);
}

std::string ObjectSys::getObjectArea(const std::string& name) const {
    return ask(getObject(name), &BaseObject::getAreaName);
}

engine::Dict ObjectSys::getCustomProperties(const std::string& name) const {
    // The lambda has no reference return type, so the properties are returned by value. It counts
    // on the object having its info.
    return ask(getObject(name), [](const BaseObject& object) { return object.getObjectInfo()->getCustomProperties(); });
}

void ObjectSys::setNeedDownloadNewStyleResource(const std::string& name) {
    ask(getObject(name), &BaseObject::setNeedDownloadNewStyleResource);
}

void ObjectSys::setNoNeedDownloadNewStyleResource(const std::string& name) {
    ask(getObject(name), &BaseObject::setNoNeedDownloadNewStyleResource);
}

// --- Blocks ---

std::vector<std::string> ObjectSys::getAllBlockName(const std::string& name) const {
    return ask(getObject(name), &BaseObject::getAllBlockName);
}

std::vector<std::string> ObjectSys::getObjectArchiveStateBlocks(const std::string& name) const {
    // Uses the object's own saved state, while the form below takes a path from the caller. A
    // member pointer can neither choose between such forms nor fill in a default argument, hence
    // the lambda.
    return ask(getObject(name), [](const BaseObject& object) { return object.getArchiveStateBlocks(); });
}

std::vector<std::string> ObjectSys::getArchiveStateBlocks(const std::string& name, const StatePath& states) const {
    return ask(getObject(name), [&](const BaseObject& object) { return object.getArchiveStateBlocks(states); });
}

BlockNode* ObjectSys::createCaptureBlockNode(const std::string& name, const std::string& block) {
    // Null when no object has the name, so test the node before putting it into a tree.
    return ask(getObject(name), &BaseObject::createCaptureBlockNode, block);
}

std::string ObjectSys::getBlockTextrueFileName(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBlockTextrueFileName, block);
}

Vec2 ObjectSys::getBlockPosition(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBlockPosition, block);
}

Vec2 ObjectSys::getBlockOffset(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBlockOffset, block);
}

void ObjectSys::setBlockOffset(const std::string& name, const std::string& block, Vec2 offset) {
    ask(getObject(name), &BaseObject::setBlockOffset, block, offset);
}

float ObjectSys::getBlockScaleX(const std::string& name, const std::string& block) const {
    // An unknown object gives 0 and not the neutral 1: a width of 80 multiplied by it becomes 0.
    return ask(getObject(name), &BaseObject::getBlockScaleX, block);
}

float ObjectSys::getBlockScaleY(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBlockScaleY, block);
}

void ObjectSys::setBlockScale(const std::string& name, const std::string& block, float x, float y) {
    ask(getObject(name), &BaseObject::setBlockScale, block, x, y);
}

void ObjectSys::setBlockRotate(const std::string& name, const std::string& block, float degrees) {
    ask(getObject(name), &BaseObject::setBlockRotate, block, degrees);
}

std::string ObjectSys::getBlockLayerName(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBlockLayerName, block);
}

void ObjectSys::setBlockLayerName(const std::string& name, const std::string& block, const std::string& layer) {
    ask(getObject(name), &BaseObject::setBlockLayerName, block, layer);
}

int ObjectSys::getBlockZOrder(const std::string& name, const std::string& block) const {
    // 0 can be a real order as well as the answer for an unknown object.
    return ask(getObject(name), &BaseObject::getBlockZOrder, block);
}

void ObjectSys::setBlockZOrder(const std::string& name, const std::string& block, int z) {
    ask(getObject(name), &BaseObject::setBlockZOrder, block, z);
}

void ObjectSys::updateBlockZOrder(const std::string& name, const std::string& block) {
    // Passes no number, so the object has to find the order itself; with setBlockZOrder the caller
    // chooses it.
    ask(getObject(name), &BaseObject::updateBlockZOrder, block);
}

Polygons ObjectSys::getClickArea(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getClickArea, block);
}

Polygons ObjectSys::getOverlayArea(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getOverlayArea, block);
}

Polygons ObjectSys::getBottomArea(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getBottomArea, block);
}

void ObjectSys::setBottomArea(const std::string& name, const std::string& block, const Polygons& polygons) {
    ask(getObject(name), &BaseObject::setBottomArea, block, polygons);
}

Polygons ObjectSys::getObstacleArea(const std::string& name, const std::string& block) const {
    return ask(getObject(name), &BaseObject::getObstacleArea, block);
}

void ObjectSys::setObstacleArea(const std::string& name, const std::string& block, const Polygons& polygons) {
    ask(getObject(name), &BaseObject::setObstacleArea, block, polygons);
}

Cells ObjectSys::getOccupiedGrids(const std::string& name, const std::string& block, const std::string& key) const {
    return ask(getObject(name), &BaseObject::getOccupiedGrids, block, key);
}

void ObjectSys::updateOccupiedGrids(const std::string& name, const std::string& block) {
    // Passes no cells either: unlike setObstacleGrids and setOverlayGrids, this leaves them to the
    // object.
    ask(getObject(name), &BaseObject::updateOccupiedGrids, block);
}

Cells ObjectSys::getObstacleGrids(const std::string& name) const {
    // Three forms share this name: without an argument, for a state path, and for one block. The
    // lambdas settle the choice by their argument.
    return ask(getObject(name), [](const BaseObject& object) { return object.getObstacleGrids(); });
}

Cells ObjectSys::getObstacleGrids(const std::string& name, const StatePath& states) const {
    return ask(getObject(name), [&](const BaseObject& object) { return object.getObstacleGrids(states); });
}

Cells ObjectSys::getObstacleGrids(const std::string& name, const std::string& block) const {
    // getAllObstacleGrids in the header ends here too, so a change to this form changes both.
    return ask(getObject(name), [&](const BaseObject& object) { return object.getObstacleGrids(block); });
}

void ObjectSys::setObstacleGrids(const std::string& name, const std::string& block, const Cells& cells) {
    ask(getObject(name), &BaseObject::setObstacleGrids, block, cells);
}

Cells ObjectSys::getOverlayGrids(const std::string& name) const {
    // The overlay cells come in the same three forms as the obstacle cells; keep the two families
    // alike when adding one.
    return ask(getObject(name), [](const BaseObject& object) { return object.getOverlayGrids(); });
}

Cells ObjectSys::getOverlayGrids(const std::string& name, const StatePath& states) const {
    return ask(getObject(name), [&](const BaseObject& object) { return object.getOverlayGrids(states); });
}

Cells ObjectSys::getOverlayGrids(const std::string& name, const std::string& block) const {
    return ask(getObject(name), [&](const BaseObject& object) { return object.getOverlayGrids(block); });
}

void ObjectSys::setOverlayGrids(const std::string& name, const std::string& block, const Cells& cells) {
    ask(getObject(name), &BaseObject::setOverlayGrids, block, cells);
}

}   // namespace bworld
