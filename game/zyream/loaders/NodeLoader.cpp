/*
 * Creates a node and applies the properties that a scene file holds for it. loadNode comes first
 * and empties the custom properties; parseProperties then sends each property through
 * handleProperties, which converts the value by its kind and calls the virtual handler for that
 * kind, so a derived loader sees it before the base handlers here. Switches, integers, floats and
 * strings with unknown names are kept in _customProperties; the other handlers below log such
 * names. What was collected lasts until this loader's next loadNode.
 */
#include "game/zyream/loaders/NodeLoader.h"

#include "game/proto/SceneProperties.h"
#include "game/proto/ZyrFile.pb.h"
#include "game/zyream/loaders/PropertyValues.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/nodes/ZYRFile.h"
#include "game/zyream/reader/ReadError.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

// Where a custom property goes, and whether it counts there.
struct Destination {
    Node* node;
    bool applies;
};

// A file says at its root which properties may be set from outside; whoever embeds it sets those at its placeholder.
Destination destinationOf(const std::string& property, Node* node, ZYRReader* reader) {
    // Once a placeholder has its file, a custom property is meant for that file's root and counts
    // only if the root declared the name. Without declarations there, applies is false. A
    // placeholder with no file yet is treated like any other node.
    if (const auto* placeholder = dynamic_cast<ZYRFile*>(node); placeholder && placeholder->getZYRFileNode()) {
        Node* root = placeholder->getZYRFileNode();
        const auto* declared = dynamic_cast<DeclaredProperties*>(root->getUserObject());
        // If the root declared just "speed", then "speed" gives true and "color" gives false.
        return {root, declared && declared->names.contains(property)};
    }
    // At the root of the file being read, the name is recorded, so that a file that embeds this
    // one may set it. A user object of another type is left alone, and then nothing is recorded.
    if (node == reader->getAnimationManager()->getRootNode()) {
        if (!node->getUserObject()) node->setUserObject(RefPtr<Ref>::adopt(new DeclaredProperties));
        if (auto* declared = dynamic_cast<DeclaredProperties*>(node->getUserObject())) declared->names.insert(property);
    }
    return {node, true};
}

}   // namespace

Node* NodeLoader::loadNode(Node* parent, ZYRReader* reader) {
    Node* node = createNode(parent, reader);
    // One loader serves several nodes in turn; values left from the last node would otherwise be
    // taken for this one's.
    _customProperties.clear();
    return node;
}

Node* NodeLoader::createNode(Node* parent, ZYRReader* reader) {
    return Node::create();
}

void NodeLoader::parseProperties(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Node& message,
                                 const std::string& vorbelName, const std::string& nodeKey) {
    // Ordinary properties go first: a sub-file among them is read in this loop, so that its root
    // can be in place when destinationOf asks the placeholder for it in the second.
    for (const ZyreamInfo::Property& property : message.properties()) {
        const std::string& name = reader->readCachedString(property.name());
        handleProperties({node, parent, reader, name}, property.type(), property.value(), true, vorbelName, nodeKey);
    }
    for (const ZyreamInfo::Property& property : message.customproperties()) {
        const std::string& name = reader->readCachedString(property.name());
        const Destination to = destinationOf(name, node, reader);
        // The handlers are still those of this loader, even when to.node is the root of an
        // embedded file.
        handleProperties({to.node, parent, reader, name}, property.type(), property.value(), to.applies, vorbelName,
                         nodeKey);
    }
}

void NodeLoader::handleProperties(const Property& property, int type, const ZyreamInfo::Value& value, bool apply,
                                  const std::string& vorbelName, const std::string& nodeKey) {
    // A call through a pointer to a virtual member still picks the override, so naming
    // NodeLoader's handler reaches the derived loader's. The value is an argument and so is
    // converted even when apply is false; a sub-file is read in that case too, but its root isn't
    // handed on.
    const auto pass = [&](auto handler, const auto& converted) {
        if (apply) (this->*handler)(property, converted);
    };
    // What wasn't found is null.
    const auto passFound = [&](auto handler, const auto& converted, bool found) {
        // The pointer leads to a local of the calling case, so a handler must copy what it wants
        // to keep.
        pass(handler, found ? &converted : nullptr);
    };

    using enum PropertyKind;
    switch (PropertyKind(type)) {
    case Position: return pass(&NodeLoader::onHandlePropTypePosition, parsePropTypePosition(property, value));
    case PropertyKind::Size: return pass(&NodeLoader::onHandlePropTypeSize, parsePropTypeSize(property, value));
    case Point: return pass(&NodeLoader::onHandlePropTypePoint, pairOf(value));
    case PointLock: return pass(&NodeLoader::onHandlePropTypePointLock, pairOf(value));
    case ScaleLock: return pass(&NodeLoader::onHandlePropTypeScaleLock, parsePropTypeScaleLock(property, value));
    case Degrees: return pass(&NodeLoader::onHandlePropTypeDegrees, parsePropTypeDegrees(property, value));
    case Integer:
    case Animation: return pass(&NodeLoader::onHandlePropTypeInteger, value.intvalue());
    case Float: return pass(&NodeLoader::onHandlePropTypeFloat, value.floatvalue());
    case PropertyKind::FloatVar:
        return pass(&NodeLoader::onHandlePropTypeFloatVar, parsePropTypeFloatVar(property, value));
    case Check: return pass(&NodeLoader::onHandlePropTypeCheck, parsePropTypeCheck(property, value));
    case PropertyKind::SpriteFrame:
        return pass(&NodeLoader::onHandlePropTypeSpriteFrame, parsePropTypeSpriteFrame(property, value));
    case PropertyKind::Texture:
        // A texture property may stand for a sprite frame. If so, the frame handler gets it, and
        // the value isn't parsed as a texture.
        if (engine::SpriteFrame* frame = parsePropTypeTexture2(property, value))
            return pass(&NodeLoader::onHandlePropTypeSpriteFrame, frame);
        return pass(&NodeLoader::onHandlePropTypeTexture, parsePropTypeTexture(property, value));
    case Byte: return pass(&NodeLoader::onHandlePropTypeByte, parsePropTypeByte(property, value));
    case PropertyKind::Color3: return pass(&NodeLoader::onHandlePropTypeColor3, parsePropTypeColor3(property, value));
    case Color4FVar: return pass(&NodeLoader::onHandlePropTypeColor4FVar, parsePropTypeColor4FVar(property, value));
    case PropertyKind::Flip: return pass(&NodeLoader::onHandlePropTypeFlip, parsePropTypeFlip(property, value));
    case PropertyKind::BlendFunc:
        return pass(&NodeLoader::onHandlePropTypeBlendFunc, parsePropTypeBlendFunc(property, value));
    case FntFile: return pass(&NodeLoader::onHandlePropTypeFntFile, parsePropTypeFntFile(property, value));
    case Text: return pass(&NodeLoader::onHandlePropTypeText, parsePropTypeText(property, value));
    case FontTTF: return pass(&NodeLoader::onHandlePropTypeFontTTF, textOf(property, value));
    case IntegerLabeled: return pass(&NodeLoader::onHandlePropTypeIntegerLabeled, value.intvalue());
    case Block: {
        const BlockData block = parsePropTypeBlock(property, value);
        // Without a function the handler still runs and gets null, so it has to check.
        return passFound(&NodeLoader::onHandlePropTypeBlock, block, block.function);
    }
    case PropertyKind::ZYRFile:
        return pass(&NodeLoader::onHandlePropTypeZYRFile, readSubFile(property, value, nodeKey));
    case String: return pass(&NodeLoader::onHandlePropTypeString, textOf(property, value));
    case BlockControl: {
        const BlockControlData block = parsePropTypeBlockControl(property, value);
        // Unlike Block, a missing function skips the handler altogether, so handlers may use the
        // pointer unchecked.
        if (block.function) pass(&NodeLoader::onHandlePropTypeBlockControl, &block);
        return;
    }
    // Reads the same field as Float but has its own handler, through which the button and label
    // loaders get their font sizes.
    case FloatScale: return pass(&NodeLoader::onHandlePropTypeFloatScale, value.floatvalue());
    case FloatXY: return pass(&NodeLoader::onHandlePropTypeFloatXY, pairOf(value));
    case SkelFrame: return pass(&NodeLoader::onHandlePropTypeSkelFrame, parsePropTypeSkelFrame(property, value));
    case SpineSkel: return pass(&NodeLoader::onHandlePropTypeSpineSkel, textOf(property, value));
    case SpineAtlas: return pass(&NodeLoader::onHandlePropTypeSpineAtlas, textOf(property, value));
    case FrameSet: return pass(&NodeLoader::onHandlePropTypeFrameSet, parsePropTypeFrameSet(property, value));
    case Percent: return pass(&NodeLoader::onHandlePropTypePercent, parsePropTypePercent(property, value));
    case PropertyKind::Color4: return pass(&NodeLoader::onHandlePropTypeColor4, parsePropTypeColor4(property, value));
    case Callbacks: {
        const CallbacksData callback = parsePropTypeCallbacks(property, value);
        // Here the target decides: without one, the handler gets null.
        return passFound(&NodeLoader::onHandlePropTypeCallbacks, callback, callback.target);
    }
    case Localization:
        return pass(&NodeLoader::onHandlePropTypeLocalization, parsePropTypeLocalization(property, value));
    case TableviewZyrFile: {
        std::vector<Node*> roots;
        // The same value is read three times, and the handler gets the three roots together in one
        // call.
        for (int i = 0; i < 3; ++i) roots.push_back(readSubFile(property, value, nodeKey));
        return pass(&NodeLoader::onHandlePropTypeTableviewZyrFile, roots);
    }
    case PbVertsFile: return pass(&NodeLoader::onHandlePropTypePbVertsFile, textOf(property, value));
    case SeparatorCheck:
        return pass(&NodeLoader::onHandlePropTypeSeparatorCheck, parsePropTypeSeparatorCheck(property, value));
    case MinMaxGradientData:
        return pass(&NodeLoader::onHandlePropTypeMinMaxGradientData, parsePropTypeMinMaxGradientData(property, value));
    case MinMaxCurveData:
        return pass(&NodeLoader::onHandlePropTypeMinMaxCurveData, parsePropTypeMinMaxCurveData(property, value));
    case EmissionData:
        return pass(&NodeLoader::onHandlePropTypeEmissionData, parsePropTypeEmissionData(property, value));
    case FloatXYZ: return pass(&NodeLoader::onHandlePropTypeFloatXYZ, parsePropTypeFloatXYZ(property, value));
    case MaterialFile: return pass(&NodeLoader::onHandlePropTypeMaterialFile, textOf(property, value));
    case PropertyKind::MaterialBall: {
        const zyream::MaterialBall ball = parsePropTypeMaterialBall(property, value);
        // Called directly, since pass hands over one value and this handler takes two.
        if (apply) onHandlePropTypeMaterialBall(property, ball.path, ball.parameters);
        return;
    }
    case BakeDataFile: return pass(&NodeLoader::onHandlePropTypeBakeDataFile, textOf(property, value));
    case BakeAnimation:
        return pass(&NodeLoader::onHandlePropTypeBakeAnimation, parsePropTypeBakeAnimation(property, value));
    }
    // Each case above returns, so control gets here only for a type without a case. The exception
    // leaves parseProperties as well, so the node's remaining properties aren't applied.
    throw ReadError("文件【" + property.reader->getAnimationManager()->getZYRFileName() + "】vorbelName【" +
                    vorbelName + "】无法解析的属性类型【" + std::to_string(type) + "】");
}

// Say this node has already stored "speed" when its sub-file is read. A node of the same loader in
// there starts with loadNode, which would clear "speed". Parked in own, it comes back afterwards,
// and what the sub-file's nodes left behind is dropped.
Node* NodeLoader::readSubFile(const Property& property, const ZyreamInfo::Value& value, const std::string& nodeKey) {
    // The other file may hold nodes of this loader, with custom properties of their own.
    Dict own = std::exchange(_customProperties, {});
    // The sub-file is given this node's parent, not the node itself.
    Node* root = property.reader->readSubFile(textOf(property, value), property.parent, nodeKey);
    _customProperties = std::move(own);
    return root;
}

// --- What every node has ---

void NodeLoader::onHandlePropTypePosition(const Property& property, Vec2 position) {
    // The end of the chain for positions: a value under any other name is logged and dropped.
    if (property.name != "position") return property.logUnexpected();
    property.node->setPosition(position);
}

void NodeLoader::onHandlePropTypePoint(const Property& property, Vec2 point) {
    if (property.name != "anchorPoint") return property.logUnexpected();
    property.node->setAnchorPoint(point);
}

void NodeLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    if (property.name != "contentSize") return property.logUnexpected();
    property.node->setContentSize(size);
}

void NodeLoader::onHandlePropTypeScaleLock(const Property& property, Vec2 scale) {
    if (property.name != "scale") return property.logUnexpected();
    property.node->setScale(scale.x, scale.y);
}

void NodeLoader::onHandlePropTypeDegrees(const Property& property, float degrees) {
    static constexpr Setter<Node, float> kSetters[] = {
        {"rotation", &Node::setRotation},
        {"rotationX", &Node::setRotationSkewX},
        {"rotationY", &Node::setRotationSkewY},
    };
    // The three names take the same kind of value, so one table serves them; other names are
    // logged.
    if (!set(kSetters, property, degrees)) property.logUnexpected();
}

void NodeLoader::onHandlePropTypeFloatXY(const Property& property, Vec2 value) {
    if (property.name != "skew") return property.logUnexpected();
    property.node->setSkewX(value.x);
    property.node->setSkewY(value.y);
}

void NodeLoader::onHandlePropTypeCheck(const Property& property, bool check) {
    static constexpr Setter<Node, bool> kSetters[] = {
        {"visible", &Node::setVisible},
        {"ignoreAnchorPointForPosition", &Node::setIgnoreAnchorPointForPosition},
        {"cascadeOpacityEnabled", &Node::setCascadeOpacityEnabled},
        {"cascadeColorEnabled", &Node::setCascadeColorEnabled},
    };
    // An unknown switch is no error: it is kept under its name for the node's owner, and if the
    // name comes again, the later value replaces it.
    if (!set(kSetters, property, check)) _customProperties[property.name] = check;
}

void NodeLoader::onHandlePropTypeInteger(const Property& property, int value) {
    // The tag is set on the node itself and so doesn't show up among the custom properties.
    if (property.name == "tag") return property.node->setTag(value);
    _customProperties[property.name] = value;
}

void NodeLoader::onHandlePropTypeByte(const Property& property, uint8_t value) {
    // Unlike an integer, a byte with an unknown name is logged and not kept.
    if (property.name != "opacity") return property.logUnexpected();
    property.node->setOpacity(value);
}

void NodeLoader::onHandlePropTypeColor3(const Property& property, engine::Color3 color) {
    if (property.name != "color") return property.logUnexpected();
    property.node->setColor(color);
}

// --- What the node's owner gets when no loader knows the name ---

void NodeLoader::onHandlePropTypeFloat(const Property& property, float value) {
    // No float name is known at this level, so whatever gets here is kept. A button's "scaleRatio"
    // is taken by its own loader before that.
    _customProperties[property.name] = value;
}

void NodeLoader::onHandlePropTypeString(const Property& property, const std::string& text) {
    // Gets the strings that no derived loader took, as ControlButtonLoader does with "title|1".
    _customProperties[property.name] = text;
}

}   // namespace zyream
