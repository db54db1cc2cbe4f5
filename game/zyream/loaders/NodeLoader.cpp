#include "game/zyream/loaders/NodeLoader.h"

#include "engine/base/Log.h"
#include "game/proto/SceneProperties.h"
#include "game/proto/ZyrFile.pb.h"
#include "game/zyream/loaders/Setters.h"
#include "game/zyream/nodes/ZYRFile.h"
#include "game/zyream/reader/ReadError.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

void logUnexpected(const std::string& name) {
    log("Unexpected property: '%s'!", name.c_str());
}

// Where a custom property goes, and whether it counts there.
struct Destination {
    Node* node;
    bool applies;
};

// A file says at its root which properties may be set from outside; whoever embeds it sets those at its placeholder.
Destination destinationOf(const std::string& property, Node* node, ZYRReader* reader) {
    if (const auto* placeholder = dynamic_cast<ZYRFile*>(node); placeholder && placeholder->getZYRFileNode()) {
        Node* root = placeholder->getZYRFileNode();
        const auto* declared = dynamic_cast<DeclaredProperties*>(root->getUserObject());
        return {root, declared && declared->names.contains(property)};
    }
    if (node == reader->getAnimationManager()->getRootNode()) {
        if (!node->getUserObject()) node->setUserObject(RefPtr<Ref>::adopt(new DeclaredProperties));
        if (auto* declared = dynamic_cast<DeclaredProperties*>(node->getUserObject())) declared->names.insert(property);
    }
    return {node, true};
}

}   // namespace

Node* NodeLoader::loadNode(Node* parent, ZYRReader* reader) {
    Node* node = createNode(parent, reader);
    _customProperties.clear();
    return node;
}

Node* NodeLoader::createNode(Node* parent, ZYRReader* reader) {
    return Node::create();
}

void NodeLoader::parseProperties(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Node& message,
                                 const std::string& vorbelName, const std::string& nodeKey) {
    for (const ZyreamInfo::Property& property : message.properties()) {
        const std::string& name = reader->readCachedString(property.name());
        handleProperties(node, parent, reader, name, property.type(), property.value(), true, vorbelName, nodeKey);
    }
    for (const ZyreamInfo::Property& property : message.customproperties()) {
        const std::string& name = reader->readCachedString(property.name());
        const Destination to = destinationOf(name, node, reader);
        handleProperties(to.node, parent, reader, name, property.type(), property.value(), to.applies, vorbelName,
                         nodeKey);
    }
}

void NodeLoader::handleProperties(Node* node, Node* parent, ZYRReader* reader, const std::string& name, int type,
                                  const ZyreamInfo::Value& value, bool apply, const std::string& vorbelName,
                                  const std::string& nodeKey) {
    const auto pass = [&](auto handler, const auto& converted) {
        if (apply) (this->*handler)(node, parent, name, converted, reader);
    };
    // What wasn't found is null.
    const auto passFound = [&](auto handler, const auto& converted, bool found) {
        pass(handler, found ? &converted : nullptr);
    };

    using enum PropertyKind;
    switch (PropertyKind(type)) {
    case Position:
        return pass(&NodeLoader::onHandlePropTypePosition, parsePropTypePosition(node, parent, reader, name, value));
    case PropertyKind::Size:
        return pass(&NodeLoader::onHandlePropTypeSize, parsePropTypeSize(node, parent, reader, value));
    case Point: return pass(&NodeLoader::onHandlePropTypePoint, parsePropTypePoint(node, parent, reader, value));
    case PointLock:
        return pass(&NodeLoader::onHandlePropTypePointLock, parsePropTypePointLock(node, parent, reader, value));
    case ScaleLock:
        return pass(&NodeLoader::onHandlePropTypeScaleLock, parsePropTypeScaleLock(node, parent, reader, name, value));
    case Degrees:
        return pass(&NodeLoader::onHandlePropTypeDegrees, parsePropTypeDegrees(node, parent, reader, name, value));
    case Integer:
    case Animation:
        return pass(&NodeLoader::onHandlePropTypeInteger, parsePropTypeInteger(node, parent, reader, value));
    case Float: return pass(&NodeLoader::onHandlePropTypeFloat, parsePropTypeFloat(node, parent, reader, value));
    case PropertyKind::FloatVar:
        return pass(&NodeLoader::onHandlePropTypeFloatVar, parsePropTypeFloatVar(node, parent, reader, value));
    case Check: return pass(&NodeLoader::onHandlePropTypeCheck, parsePropTypeCheck(node, parent, reader, name, value));
    case PropertyKind::SpriteFrame:
        return pass(&NodeLoader::onHandlePropTypeSpriteFrame,
                    parsePropTypeSpriteFrame(node, parent, reader, name, value));
    case PropertyKind::Texture:
        if (engine::SpriteFrame* frame = parsePropTypeTexture2(node, parent, reader, value))
            return pass(&NodeLoader::onHandlePropTypeSpriteFrame, frame);
        return pass(&NodeLoader::onHandlePropTypeTexture, parsePropTypeTexture(node, parent, reader, value));
    case Byte: return pass(&NodeLoader::onHandlePropTypeByte, parsePropTypeByte(node, parent, reader, name, value));
    case PropertyKind::Color3:
        return pass(&NodeLoader::onHandlePropTypeColor3, parsePropTypeColor3(node, parent, reader, name, value));
    case Color4FVar:
        return pass(&NodeLoader::onHandlePropTypeColor4FVar, parsePropTypeColor4FVar(node, parent, reader, value));
    case PropertyKind::Flip:
        return pass(&NodeLoader::onHandlePropTypeFlip, parsePropTypeFlip(node, parent, reader, value));
    case PropertyKind::BlendFunc:
        return pass(&NodeLoader::onHandlePropTypeBlendFunc, parsePropTypeBlendFunc(node, parent, reader, value));
    case FntFile: return pass(&NodeLoader::onHandlePropTypeFntFile, parsePropTypeFntFile(node, parent, reader, value));
    case Text: return pass(&NodeLoader::onHandlePropTypeText, parsePropTypeText(node, parent, reader, name, value));
    case FontTTF: return pass(&NodeLoader::onHandlePropTypeFontTTF, parsePropTypeFontTTF(node, parent, reader, value));
    case IntegerLabeled:
        return pass(&NodeLoader::onHandlePropTypeIntegerLabeled,
                    parsePropTypeIntegerLabeled(node, parent, reader, value));
    case Block: {
        const BlockData block = parsePropTypeBlock(node, parent, reader, value);
        return passFound(&NodeLoader::onHandlePropTypeBlock, block, block.function);
    }
    case PropertyKind::ZYRFile:
        return pass(&NodeLoader::onHandlePropTypeZYRFile,
                    parsePropTypeZYRFile(node, parent, reader, value, vorbelName, nodeKey));
    case String: return pass(&NodeLoader::onHandlePropTypeString, parsePropTypeString(node, parent, reader, value));
    case BlockControl: {
        const BlockControlData block = parsePropTypeBlockControl(node, parent, reader, value);
        if (block.function) pass(&NodeLoader::onHandlePropTypeBlockControl, &block);
        return;
    }
    case FloatScale:
        return pass(&NodeLoader::onHandlePropTypeFloatScale, parsePropTypeFloatScale(node, parent, reader, value));
    case FloatXY: return pass(&NodeLoader::onHandlePropTypeFloatXY, parsePropTypeFloatXY(node, parent, reader, value));
    case SkelFrame:
        return pass(&NodeLoader::onHandlePropTypeSkelFrame, parsePropTypeSkelFrame(node, parent, reader, name, value));
    case SpineSkel:
        return pass(&NodeLoader::onHandlePropTypeSpineSkel, parsePropTypeSpineSkel(node, parent, reader, value));
    case SpineAtlas:
        return pass(&NodeLoader::onHandlePropTypeSpineAtlas, parsePropTypeSpineAtlas(node, parent, reader, value));
    case FrameSet:
        return pass(&NodeLoader::onHandlePropTypeFrameSet, parsePropTypeFrameSet(node, parent, reader, name, value));
    case Percent:
        return pass(&NodeLoader::onHandlePropTypePercent, parsePropTypePercent(node, parent, reader, name, value));
    case PropertyKind::Color4:
        return pass(&NodeLoader::onHandlePropTypeColor4, parsePropTypeColor4(node, parent, reader, name, value));
    case Callbacks: {
        const CallbacksData callback = parsePropTypeCallbacks(node, parent, reader, value);
        return passFound(&NodeLoader::onHandlePropTypeCallbacks, callback, callback.target);
    }
    case Localization:
        return pass(&NodeLoader::onHandlePropTypeLocalization,
                    parsePropTypeLocalization(node, parent, reader, name, value));
    case TableviewZyrFile: {
        std::vector<Node*> roots;
        for (int i = 0; i < 3; ++i)
            roots.push_back(parsePropTypeZYRFile(node, parent, reader, value, vorbelName, nodeKey));
        return pass(&NodeLoader::onHandlePropTypeTableviewZyrFile, roots);
    }
    case PbVertsFile:
        return pass(&NodeLoader::onHandlePropTypePbVertsFile, parsePropTypeString(node, parent, reader, value));
    case SeparatorCheck:
        return pass(&NodeLoader::onHandlePropTypeSeparatorCheck,
                    parsePropTypeSeparatorCheck(node, parent, reader, name, value));
    case MinMaxGradientData:
        return pass(&NodeLoader::onHandlePropTypeMinMaxGradientData,
                    parsePropTypeMinMaxGradientData(node, parent, reader, name, value));
    case MinMaxCurveData:
        return pass(&NodeLoader::onHandlePropTypeMinMaxCurveData,
                    parsePropTypeMinMaxCurveData(node, parent, reader, name, value));
    case EmissionData:
        return pass(&NodeLoader::onHandlePropTypeEmissionData,
                    parsePropTypeEmissionData(node, parent, reader, name, value));
    case FloatXYZ:
        return pass(&NodeLoader::onHandlePropTypeFloatXYZ, parsePropTypeFloatXYZ(node, parent, reader, value));
    case MaterialFile:
        return pass(&NodeLoader::onHandlePropTypeMaterialFile, parsePropTypeMaterialFile(node, parent, reader, value));
    case PropertyKind::MaterialBall: {
        const NodeLoader::MaterialBall ball = parsePropTypeMaterialBall(node, parent, reader, value);
        if (apply) onHandlePropTypeMaterialBall(node, parent, name, ball.path, ball.parameters, reader);
        return;
    }
    case BakeDataFile:
        return pass(&NodeLoader::onHandlePropTypeBakeDataFile, parsePropTypeString(node, parent, reader, value));
    case BakeAnimation: {
        const SkeletonFrame frame = parsePropTypeBakeAnimation(node, parent, reader, value);
        if (apply)
            onHandlePropTypeBakeAnimation(node, parent, name, frame.animation, frame.progress, frame.loop, reader);
        return;
    }
    }
    throw ReadError("文件【" + reader->getAnimationManager()->getZYRFileName() + "】vorbelName【" + vorbelName +
                    "】无法解析的属性类型【" + std::to_string(type) + "】");
}

// --- What every node has ---

void NodeLoader::onHandlePropTypePosition(Node* node, Node* parent, const std::string& name, Vec2 position,
                                          ZYRReader* reader) {
    name == "position" ? node->setPosition(position) : logUnexpected(name);
}

void NodeLoader::onHandlePropTypePoint(Node* node, Node* parent, const std::string& name, Vec2 point,
                                       ZYRReader* reader) {
    name == "anchorPoint" ? node->setAnchorPoint(point) : logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSize(Node* node, Node* parent, const std::string& name, engine::Size size,
                                      ZYRReader* reader) {
    name == "contentSize" ? node->setContentSize(size) : logUnexpected(name);
}

void NodeLoader::onHandlePropTypeScaleLock(Node* node, Node* parent, const std::string& name, Vec2 scale,
                                           ZYRReader* reader) {
    name == "scale" ? node->setScale(scale.x, scale.y) : logUnexpected(name);
}

void NodeLoader::onHandlePropTypeDegrees(Node* node, Node* parent, const std::string& name, float degrees,
                                         ZYRReader* reader) {
    static constexpr Setter<Node, float> kSetters[] = {
        {"rotation", &Node::setRotation},
        {"rotationX", &Node::setRotationSkewX},
        {"rotationY", &Node::setRotationSkewY},
    };
    if (!set(kSetters, node, name, degrees)) logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFloatXY(Node* node, Node* parent, const std::string& name, Vec2 value,
                                         ZYRReader* reader) {
    if (name != "skew") return logUnexpected(name);
    node->setSkewX(value.x);
    node->setSkewY(value.y);
}

void NodeLoader::onHandlePropTypeCheck(Node* node, Node* parent, const std::string& name, bool check,
                                       ZYRReader* reader) {
    static constexpr Setter<Node, bool> kSetters[] = {
        {"visible", &Node::setVisible},
        {"ignoreAnchorPointForPosition", &Node::setIgnoreAnchorPointForPosition},
        {"cascadeOpacityEnabled", &Node::setCascadeOpacityEnabled},
        {"cascadeColorEnabled", &Node::setCascadeColorEnabled},
    };
    if (!set(kSetters, node, name, check)) _customProperties[name] = check;
}

void NodeLoader::onHandlePropTypeInteger(Node* node, Node* parent, const std::string& name, int value,
                                         ZYRReader* reader) {
    if (name == "tag") return node->setTag(value);
    _customProperties[name] = value;
}

void NodeLoader::onHandlePropTypeByte(Node* node, Node* parent, const std::string& name, uint8_t value,
                                      ZYRReader* reader) {
    name == "opacity" ? node->setOpacity(value) : logUnexpected(name);
}

void NodeLoader::onHandlePropTypeColor3(Node* node, Node* parent, const std::string& name, engine::Color3 color,
                                        ZYRReader* reader) {
    name == "color" ? node->setColor(color) : logUnexpected(name);
}

// --- What the node's owner gets when no loader knows the name ---

void NodeLoader::onHandlePropTypeFloat(Node* node, Node* parent, const std::string& name, float value,
                                       ZYRReader* reader) {
    _customProperties[name] = value;
}

void NodeLoader::onHandlePropTypeString(Node* node, Node* parent, const std::string& name, const std::string& text,
                                        ZYRReader* reader) {
    _customProperties[name] = text;
}

// --- What only loaders of other classes know ---

void NodeLoader::onHandlePropTypePointLock(Node*, Node*, const std::string& name, Vec2, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFloatScale(Node*, Node*, const std::string& name, float, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeIntegerLabeled(Node*, Node*, const std::string& name, int, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFloatVar(Node*, Node*, const std::string& name, FloatVar, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSpriteFrame(Node*, Node*, const std::string& name, engine::SpriteFrame*, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeTexture(Node*, Node*, const std::string& name, engine::Texture*, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeColor4FVar(Node*, Node*, const std::string& name, const ColorVar&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFlip(Node*, Node*, const std::string& name, Flip, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeBlendFunc(Node*, Node*, const std::string& name, engine::BlendFunc, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFntFile(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeText(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFontTTF(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeBlock(Node*, Node*, const std::string& name, const BlockData*, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeBlockControl(Node*, Node*, const std::string& name, const BlockControlData*,
                                              ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeZYRFile(Node*, Node*, const std::string& name, Node*, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSpineSkel(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSpineAtlas(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSkelFrame(Node*, Node*, const std::string& name, const SkeletonFrame&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFrameSet(Node*, Node*, const std::string& name, const std::vector<FramePath>&,
                                          ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypePercent(Node*, Node*, const std::string& name, int, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeColor4(Node*, Node*, const std::string& name, engine::Color4, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeCallbacks(Node*, Node*, const std::string& name, const CallbacksData*, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeLocalization(Node*, Node*, const std::string& name, const LocalizationModel&,
                                              ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeTableviewZyrFile(Node*, Node*, const std::string& name, const std::vector<Node*>&,
                                                  ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypePbVertsFile(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeSeparatorCheck(Node*, Node*, const std::string& name, bool, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeMinMaxGradientData(Node*, Node*, const std::string& name,
                                                    const ZRP::MinMaxGradientData&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeMinMaxCurveData(Node*, Node*, const std::string& name, const ZRP::MinMaxCurveData&,
                                                 ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeEmissionData(Node*, Node*, const std::string& name, const ZRP::EmissionData&,
                                              ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeFloatXYZ(Node*, Node*, const std::string& name, Vec3, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeMaterialFile(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeMaterialBall(Node*, Node*, const std::string& name, const std::string&,
                                              const std::map<std::string, float>&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeBakeDataFile(Node*, Node*, const std::string& name, const std::string&, ZYRReader*) {
    logUnexpected(name);
}

void NodeLoader::onHandlePropTypeBakeAnimation(Node*, Node*, const std::string& name, const std::string&, float, bool,
                                               ZYRReader*) {
    logUnexpected(name);
}

}   // namespace zyream
