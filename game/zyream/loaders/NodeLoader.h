#pragma once

#include "engine/base/Value.h"
#include "engine/nodes/Node.h"
#include "engine/text/LocalizationModel.h"
#include "engine/textures/SpriteFrame.h"
#include "game/zyream/loaders/ParticleSceneData.h"
#include "game/zyream/loaders/Property.h"
#include "game/zyream/loaders/Records.h"
#include "game/zyream/timeline/BakedNode.h"

#include <map>
#include <string>
#include <vector>

namespace ZyreamInfo {
class Node;
class Value;
}   // namespace ZyreamInfo

namespace zyream {

class ZYRReader;

// Makes the nodes of one class name and sets their properties; this one makes plain nodes.
//
// A property goes through two functions. The converter of its kind (PropertyValues.h) turns the file's value into one
// of the engine's and tells the timeline where animated properties rest. The handler of its kind (onHandlePropType…)
// then decides by the name what to set. A loader for another class overrides `createNode` and the handlers of the names
// that it knows, and passes all other names on to its base.
//
// The base knows what every node has: place, size, scale, turn, look, tag. Numbers, switches and texts of unknown names
// are kept as custom properties for the node's owner; unknown names of other kinds are logged.
//
// One loader serves all nodes of its class, so it keeps nothing about a single node.
class NodeLoader : public engine::Ref {
public:
    virtual engine::Node* loadNode(engine::Node* parent, ZYRReader* reader);
    virtual void parseProperties(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                 const ZyreamInfo::Node& message, const std::string& vorbelName,
                                 const std::string& nodeKey);
    // With `apply` off only the converter runs.
    virtual void handleProperties(const Property& property, int type, const ZyreamInfo::Value& value, bool apply,
                                  const std::string& vorbelName, const std::string& nodeKey);
    // Of the node loaded last.
    virtual engine::Dict& getCustomProperties() { return _customProperties; }

protected:
    // Autoreleased; null when it can't be made.
    virtual engine::Node* createNode(engine::Node* parent, ZYRReader* reader);

    // --- Handlers ---
    // Pointers may be null: nothing was found for the name in the file. Objects live as long as the call.
    virtual void onHandlePropTypePosition(const Property& property, engine::Vec2 position);
    virtual void onHandlePropTypePoint(const Property& property, engine::Vec2 point);
    virtual void onHandlePropTypePointLock(const Property& property, engine::Vec2 point) { property.logUnexpected(); }
    virtual void onHandlePropTypeSize(const Property& property, engine::Size size);
    virtual void onHandlePropTypeScaleLock(const Property& property, engine::Vec2 scale);
    virtual void onHandlePropTypeFloat(const Property& property, float value);
    virtual void onHandlePropTypeDegrees(const Property& property, float degrees);
    virtual void onHandlePropTypeFloatScale(const Property& property, float value) { property.logUnexpected(); }
    virtual void onHandlePropTypeInteger(const Property& property, int value);
    virtual void onHandlePropTypeIntegerLabeled(const Property& property, int value) { property.logUnexpected(); }
    virtual void onHandlePropTypeFloatVar(const Property& property, FloatVar value) { property.logUnexpected(); }
    virtual void onHandlePropTypeFloatXY(const Property& property, engine::Vec2 value);
    virtual void onHandlePropTypeCheck(const Property& property, bool check);
    virtual void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeTexture(const Property& property, engine::Texture* texture) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeByte(const Property& property, uint8_t value);
    virtual void onHandlePropTypeColor3(const Property& property, engine::Color3 color);
    virtual void onHandlePropTypeColor4FVar(const Property& property, const ColorVar& color) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeFlip(const Property& property, Flip flip) { property.logUnexpected(); }
    virtual void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeFntFile(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeString(const Property& property, const std::string& text);
    virtual void onHandlePropTypeText(const Property& property, const std::string& text) { property.logUnexpected(); }
    virtual void onHandlePropTypeFontTTF(const Property& property, const std::string& font) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeBlock(const Property& property, const BlockData* block) { property.logUnexpected(); }
    virtual void onHandlePropTypeBlockControl(const Property& property, const BlockControlData* block) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeZYRFile(const Property& property, engine::Node* root) { property.logUnexpected(); }
    virtual void onHandlePropTypeSpineSkel(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeSpineAtlas(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeSkelFrame(const Property& property, const SkeletonFrame& frame) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypePercent(const Property& property, int percent) { property.logUnexpected(); }
    virtual void onHandlePropTypeColor4(const Property& property, engine::Color4 color) { property.logUnexpected(); }
    virtual void onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeLocalization(const Property& property, const engine::LocalizationModel& model) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeTableviewZyrFile(const Property& property, const std::vector<engine::Node*>& roots) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypePbVertsFile(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeSeparatorCheck(const Property& property, bool check) { property.logUnexpected(); }
    virtual void onHandlePropTypeMinMaxGradientData(const Property& property, const ZRP::MinMaxGradientData& gradient) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeMinMaxCurveData(const Property& property, const ZRP::MinMaxCurveData& curve) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeEmissionData(const Property& property, const ZRP::EmissionData& emission) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeFloatXYZ(const Property& property, engine::Vec3 value) { property.logUnexpected(); }
    virtual void onHandlePropTypeMaterialFile(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeMaterialBall(const Property& property, const std::string& path,
                                              const std::map<std::string, float>& parameters) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeBakeDataFile(const Property& property, const std::string& file) {
        property.logUnexpected();
    }
    virtual void onHandlePropTypeBakeAnimation(const Property& property, const ZyrBakeNodeFrame& frame) {
        property.logUnexpected();
    }

private:
    // Reads the whole other file and answers its root.
    engine::Node* readSubFile(const Property& property, const ZyreamInfo::Value& value, const std::string& nodeKey);

    engine::Dict _customProperties;
};

// The loader of a class that needs only its own `init()`: `LoaderFor<LyGame, LayerLoader>`.
template <class T, class Base> class LoaderFor : public Base {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override { return engine::createRef<T>(); }
};

}   // namespace zyream
