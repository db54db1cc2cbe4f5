#pragma once

#include "engine/base/Value.h"
#include "engine/nodes/Node.h"
#include "engine/text/LocalizationModel.h"
#include "engine/textures/SpriteFrame.h"
#include "game/zyream/loaders/ParticleSceneData.h"
#include "game/zyream/loaders/Records.h"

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
// A property goes through two functions. The converter of its kind (parsePropType…) turns the file's value into one of
// the engine's and tells the timeline where animated properties rest. The handler of its kind (onHandlePropType…) then
// decides by the name what to set. A loader for another class overrides `createNode` and the handlers of the names that
// it knows, and passes all other names on to its base.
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
    virtual void handleProperties(engine::Node* node, engine::Node* parent, ZYRReader* reader, const std::string& name,
                                  int type, const ZyreamInfo::Value& value, bool apply, const std::string& vorbelName,
                                  const std::string& nodeKey);
    // Of the node loaded last.
    virtual engine::Dict& getCustomProperties() { return _customProperties; }

protected:
    // Autoreleased; null when it can't be made.
    virtual engine::Node* createNode(engine::Node* parent, ZYRReader* reader);

    // --- Converters ---
    virtual engine::Vec2 parsePropTypePosition(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const std::string& name, const ZyreamInfo::Value& value);
    virtual engine::Vec2 parsePropTypePoint(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                            const ZyreamInfo::Value& value);
    virtual engine::Vec2 parsePropTypePointLock(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                const ZyreamInfo::Value& value);
    virtual engine::Size parsePropTypeSize(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                           const ZyreamInfo::Value& value);
    // Also scales the node, whether or not the property is applied.
    virtual engine::Vec2 parsePropTypeScaleLock(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                const std::string& name, const ZyreamInfo::Value& value);
    virtual float parsePropTypeFloat(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                     const ZyreamInfo::Value& value);
    virtual float parsePropTypeDegrees(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                       const std::string& name, const ZyreamInfo::Value& value);
    virtual float parsePropTypeFloatScale(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                          const ZyreamInfo::Value& value);
    virtual int parsePropTypeInteger(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                     const ZyreamInfo::Value& value);
    virtual int parsePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                            const ZyreamInfo::Value& value);
    virtual FloatVar parsePropTypeFloatVar(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                           const ZyreamInfo::Value& value);
    virtual bool parsePropTypeCheck(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                    const std::string& name, const ZyreamInfo::Value& value);
    virtual engine::SpriteFrame* parsePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                          const std::string& name, const ZyreamInfo::Value& value);
    // A texture is looked for among the frames first (2), then as an image file.
    virtual engine::Texture* parsePropTypeTexture(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                  const ZyreamInfo::Value& value);
    virtual engine::SpriteFrame* parsePropTypeTexture2(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                       const ZyreamInfo::Value& value);
    virtual uint8_t parsePropTypeByte(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                      const std::string& name, const ZyreamInfo::Value& value);
    virtual engine::Color3 parsePropTypeColor3(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const std::string& name, const ZyreamInfo::Value& value);
    virtual ColorVar parsePropTypeColor4FVar(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value);
    virtual Flip parsePropTypeFlip(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                   const ZyreamInfo::Value& value);
    virtual engine::BlendFunc parsePropTypeBlendFunc(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                     const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeFntFile(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value);
    // Also of the kinds that hold nothing but a file's name.
    virtual std::string parsePropTypeString(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                            const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeText(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                          const std::string& name, const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeFontTTF(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value);
    // These three have no function or target when nothing was found.
    virtual BlockData parsePropTypeBlock(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                         const ZyreamInfo::Value& value);
    virtual BlockControlData parsePropTypeBlockControl(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                       const ZyreamInfo::Value& value);
    virtual CallbacksData parsePropTypeCallbacks(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                 const ZyreamInfo::Value& value);
    // Reads the whole other file and answers its root.
    virtual engine::Node* parsePropTypeZYRFile(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const ZyreamInfo::Value& value, const std::string& vorbelName,
                                               const std::string& nodeKey);
    virtual engine::Vec2 parsePropTypeFloatXY(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                              const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeSpineSkel(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeSpineAtlas(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                const ZyreamInfo::Value& value);
    virtual SkeletonFrame parsePropTypeSkelFrame(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                 const std::string& name, const ZyreamInfo::Value& value);
    virtual std::vector<FramePath> parsePropTypeFrameSet(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                         const std::string& name, const ZyreamInfo::Value& value);
    virtual int parsePropTypePercent(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                     const std::string& name, const ZyreamInfo::Value& value);
    virtual engine::LocalizationModel parsePropTypeLocalization(engine::Node* node, engine::Node* parent,
                                                                ZYRReader* reader, const std::string& name,
                                                                const ZyreamInfo::Value& value);
    virtual engine::Color4 parsePropTypeColor4(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const std::string& name, const ZyreamInfo::Value& value);
    virtual bool parsePropTypeSeparatorCheck(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                             const std::string& name, const ZyreamInfo::Value& value);
    virtual ZRP::MinMaxGradientData parsePropTypeMinMaxGradientData(engine::Node* node, engine::Node* parent,
                                                                    ZYRReader* reader, const std::string& name,
                                                                    const ZyreamInfo::Value& value);
    virtual ZRP::MinMaxCurveData parsePropTypeMinMaxCurveData(engine::Node* node, engine::Node* parent,
                                                              ZYRReader* reader, const std::string& name,
                                                              const ZyreamInfo::Value& value);
    virtual ZRP::EmissionData parsePropTypeEmissionData(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                        const std::string& name, const ZyreamInfo::Value& value);
    virtual engine::Vec3 parsePropTypeFloatXYZ(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                               const ZyreamInfo::Value& value);
    virtual std::string parsePropTypeMaterialFile(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                  const ZyreamInfo::Value& value);
    struct MaterialBall {
        std::string path;
        std::map<std::string, float> parameters;
    };
    virtual MaterialBall parsePropTypeMaterialBall(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                   const ZyreamInfo::Value& value);
    virtual SkeletonFrame parsePropTypeBakeAnimation(engine::Node* node, engine::Node* parent, ZYRReader* reader,
                                                     const ZyreamInfo::Value& value);

    // --- Handlers ---
    // Pointers may be null: nothing was found for the name in the file. Objects live as long as the call.
    virtual void onHandlePropTypePosition(engine::Node* node, engine::Node* parent, const std::string& name,
                                          engine::Vec2 position, ZYRReader* reader);
    virtual void onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name,
                                       engine::Vec2 point, ZYRReader* reader);
    virtual void onHandlePropTypePointLock(engine::Node* node, engine::Node* parent, const std::string& name,
                                           engine::Vec2 point, ZYRReader* reader);
    virtual void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                      engine::Size size, ZYRReader* reader);
    virtual void onHandlePropTypeScaleLock(engine::Node* node, engine::Node* parent, const std::string& name,
                                           engine::Vec2 scale, ZYRReader* reader);
    virtual void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                                       ZYRReader* reader);
    virtual void onHandlePropTypeDegrees(engine::Node* node, engine::Node* parent, const std::string& name,
                                         float degrees, ZYRReader* reader);
    virtual void onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name,
                                            float value, ZYRReader* reader);
    virtual void onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                         ZYRReader* reader);
    virtual void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                int value, ZYRReader* reader);
    virtual void onHandlePropTypeFloatVar(engine::Node* node, engine::Node* parent, const std::string& name,
                                          FloatVar value, ZYRReader* reader);
    virtual void onHandlePropTypeFloatXY(engine::Node* node, engine::Node* parent, const std::string& name,
                                         engine::Vec2 value, ZYRReader* reader);
    virtual void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                                       ZYRReader* reader);
    virtual void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                             engine::SpriteFrame* frame, ZYRReader* reader);
    virtual void onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                         engine::Texture* texture, ZYRReader* reader);
    virtual void onHandlePropTypeByte(engine::Node* node, engine::Node* parent, const std::string& name, uint8_t value,
                                      ZYRReader* reader);
    virtual void onHandlePropTypeColor3(engine::Node* node, engine::Node* parent, const std::string& name,
                                        engine::Color3 color, ZYRReader* reader);
    virtual void onHandlePropTypeColor4FVar(engine::Node* node, engine::Node* parent, const std::string& name,
                                            const ColorVar& color, ZYRReader* reader);
    virtual void onHandlePropTypeFlip(engine::Node* node, engine::Node* parent, const std::string& name, Flip flip,
                                      ZYRReader* reader);
    virtual void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                           engine::BlendFunc blend, ZYRReader* reader);
    virtual void onHandlePropTypeFntFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                         const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                        const std::string& text, ZYRReader* reader);
    virtual void onHandlePropTypeText(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const std::string& text, ZYRReader* reader);
    virtual void onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                         const std::string& font, ZYRReader* reader);
    virtual void onHandlePropTypeBlock(engine::Node* node, engine::Node* parent, const std::string& name,
                                       const BlockData* block, ZYRReader* reader);
    virtual void onHandlePropTypeBlockControl(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const BlockControlData* block, ZYRReader* reader);
    virtual void onHandlePropTypeZYRFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                         engine::Node* root, ZYRReader* reader);
    virtual void onHandlePropTypeSpineSkel(engine::Node* node, engine::Node* parent, const std::string& name,
                                           const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeSpineAtlas(engine::Node* node, engine::Node* parent, const std::string& name,
                                            const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeSkelFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                           const SkeletonFrame& frame, ZYRReader* reader);
    virtual void onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                          const std::vector<FramePath>& frames, ZYRReader* reader);
    virtual void onHandlePropTypePercent(engine::Node* node, engine::Node* parent, const std::string& name, int percent,
                                         ZYRReader* reader);
    virtual void onHandlePropTypeColor4(engine::Node* node, engine::Node* parent, const std::string& name,
                                        engine::Color4 color, ZYRReader* reader);
    virtual void onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                           const CallbacksData* callback, ZYRReader* reader);
    virtual void onHandlePropTypeLocalization(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const engine::LocalizationModel& model, ZYRReader* reader);
    virtual void onHandlePropTypeTableviewZyrFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                                  const std::vector<engine::Node*>& roots, ZYRReader* reader);
    virtual void onHandlePropTypePbVertsFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                             const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeSeparatorCheck(engine::Node* node, engine::Node* parent, const std::string& name,
                                                bool check, ZYRReader* reader);
    virtual void onHandlePropTypeMinMaxGradientData(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    const ZRP::MinMaxGradientData& gradient, ZYRReader* reader);
    virtual void onHandlePropTypeMinMaxCurveData(engine::Node* node, engine::Node* parent, const std::string& name,
                                                 const ZRP::MinMaxCurveData& curve, ZYRReader* reader);
    virtual void onHandlePropTypeEmissionData(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const ZRP::EmissionData& emission, ZYRReader* reader);
    virtual void onHandlePropTypeFloatXYZ(engine::Node* node, engine::Node* parent, const std::string& name,
                                          engine::Vec3 value, ZYRReader* reader);
    virtual void onHandlePropTypeMaterialFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeMaterialBall(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const std::string& path, const std::map<std::string, float>& parameters,
                                              ZYRReader* reader);
    virtual void onHandlePropTypeBakeDataFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                              const std::string& file, ZYRReader* reader);
    virtual void onHandlePropTypeBakeAnimation(engine::Node* node, engine::Node* parent, const std::string& name,
                                               const std::string& animation, float startTime, bool loop,
                                               ZYRReader* reader);

private:
    engine::Dict _customProperties;
};

// The loader of a class that needs only its own `init()`: `LoaderFor<LyGame, LayerLoader>`.
template <class T, class Base> class LoaderFor : public Base {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override { return engine::createRef<T>(); }
};

}   // namespace zyream
