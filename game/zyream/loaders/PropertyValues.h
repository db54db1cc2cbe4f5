/*
 * Declares the step between a value stored in a scene file and the handlers of the node loaders. A
 * parse function gets the property, which carries the node and its name, together with the stored
 * value, and returns a plain type, an engine type or one of the records from Records.h. The
 * loaders then receive such results in their onHandlePropType methods and pass them to the node.
 */
#pragma once

#include "engine/text/LocalizationModel.h"
#include "engine/textures/SpriteFrame.h"
#include "game/zyream/loaders/ParticleSceneData.h"
#include "game/zyream/loaders/Property.h"
#include "game/zyream/loaders/Records.h"
#include "game/zyream/timeline/BakedNode.h"

#include <string>
#include <vector>

namespace ZyreamInfo {
// Named here without its definition, which is enough because the functions below take it by
// reference.
class Value;
}

// From a file's values to the engine's. They also tell the timeline where animated properties rest.
namespace zyream {

// Gets no property, so the result can't depend on the node or on the property's name.
engine::Vec2 pairOf(const ZyreamInfo::Value& value);
// Hands back a reference, so copy the text if it has to outlast the string it refers to.
const std::string& textOf(const Property& property, const ZyreamInfo::Value& value);

engine::Vec2 parsePropTypePosition(const Property& property, const ZyreamInfo::Value& value);
engine::Size parsePropTypeSize(const Property& property, const ZyreamInfo::Value& value);
// Also scales the node, whether or not the property is applied.
engine::Vec2 parsePropTypeScaleLock(const Property& property, const ZyreamInfo::Value& value);
float parsePropTypeDegrees(const Property& property, const ZyreamInfo::Value& value);
// A middle and a spread: value 10 with variance 3 stands for 7 to 13.
FloatVar parsePropTypeFloatVar(const Property& property, const ZyreamInfo::Value& value);
bool parsePropTypeCheck(const Property& property, const ZyreamInfo::Value& value);
// A plain pointer that passes no ownership in its type. Loaders such as those for nine-slice
// pictures and progress nodes check it for null.
engine::SpriteFrame* parsePropTypeSpriteFrame(const Property& property, const ZyreamInfo::Value& value);
// A texture is looked for among the frames first (2), then as an image file.
engine::Texture* parsePropTypeTexture(const Property& property, const ZyreamInfo::Value& value);
engine::SpriteFrame* parsePropTypeTexture2(const Property& property, const ZyreamInfo::Value& value);
uint8_t parsePropTypeByte(const Property& property, const ZyreamInfo::Value& value);
engine::Color3 parsePropTypeColor3(const Property& property, const ZyreamInfo::Value& value);
engine::Color4 parsePropTypeColor4(const Property& property, const ZyreamInfo::Value& value);
ColorVar parsePropTypeColor4FVar(const Property& property, const ZyreamInfo::Value& value);
Flip parsePropTypeFlip(const Property& property, const ZyreamInfo::Value& value);
engine::BlendFunc parsePropTypeBlendFunc(const Property& property, const ZyreamInfo::Value& value);
std::string parsePropTypeFntFile(const Property& property, const ZyreamInfo::Value& value);
std::string parsePropTypeText(const Property& property, const ZyreamInfo::Value& value);
// The order of the paths matters, since check boxes and sliders assign pictures by position.
std::vector<FramePath> parsePropTypeFrameSet(const Property& property, const ZyreamInfo::Value& value);
// These three have no function or target when nothing was found.
BlockData parsePropTypeBlock(const Property& property, const ZyreamInfo::Value& value);
BlockControlData parsePropTypeBlockControl(const Property& property, const ZyreamInfo::Value& value);
// Carries the name still unresolved; the widget loaders look the function up when they bind it.
CallbacksData parsePropTypeCallbacks(const Property& property, const ZyreamInfo::Value& value);
engine::Vec3 parsePropTypeFloatXYZ(const Property& property, const ZyreamInfo::Value& value);
SkeletonFrame parsePropTypeSkelFrame(const Property& property, const ZyreamInfo::Value& value);
ZyrBakeNodeFrame parsePropTypeBakeAnimation(const Property& property, const ZyreamInfo::Value& value);
// Sliders also read the result as a switch, where 0 is off and other numbers are on.
int parsePropTypePercent(const Property& property, const ZyreamInfo::Value& value);
engine::LocalizationModel parsePropTypeLocalization(const Property& property, const ZyreamInfo::Value& value);
bool parsePropTypeSeparatorCheck(const Property& property, const ZyreamInfo::Value& value);
MaterialBall parsePropTypeMaterialBall(const Property& property, const ZyreamInfo::Value& value);
ZRP::MinMaxGradientData parsePropTypeMinMaxGradientData(const Property& property, const ZyreamInfo::Value& value);
ZRP::MinMaxCurveData parsePropTypeMinMaxCurveData(const Property& property, const ZyreamInfo::Value& value);
ZRP::EmissionData parsePropTypeEmissionData(const Property& property, const ZyreamInfo::Value& value);

}   // namespace zyream
