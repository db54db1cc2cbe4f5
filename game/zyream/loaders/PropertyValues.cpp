/*
 * Turns the values of a scene file, held in protobuf messages, into the types that loaders hand to
 * nodes. Many texts are stored as numbers, which the reader exchanges for strings from its cache;
 * a few messages carry their text directly. Parsers of properties that a timeline can animate also
 * tell the animation manager the value at rest, besides returning it. What depends on
 * surroundings, such as the container's size, the root path or the target of a callback, comes
 * through the property's reader.
 */
#include "game/zyream/loaders/PropertyValues.h"

#include "engine/app/EngineConfig.h"
#include "engine/textures/Textures.h"
#include "game/proto/Value.pb.h"
#include "game/zyream/loaders/Bindings.h"
#include "game/zyream/loaders/Places.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

// Tells the timeline where an animated property rests: sequences that don't animate it put it back there.
template <class Make> void noteRest(const Property& property, Make value) {
    // The value comes as a function so that the Value, list or dictionary is built just for
    // animated properties. For the others the cost is one look at the name.
    if (property.reader->isAnimated(property.name))
        property.reader->getAnimationManager()->setBaseValue(value(), property.node, property.name);
}

// Returns what it was given, so that a parser can note and return a value in one statement. It
// suits types that a Value can be made from directly; the others build a list or dictionary for
// noteRest.
template <class T> T noteRestOf(const Property& property, T plain) {
    noteRest(property, [&] { return Value(plain); });
    return plain;
}

// Colours keep the low eight bits of each component.
engine::Color3 colorOf(const ZyreamInfo::Color3& color) {
    // A component of 300 becomes 44 and isn't held at 255.
    return {uint8_t(color.r()), uint8_t(color.g()), uint8_t(color.b())};
}

engine::Color4 colorOf(const ZyreamInfo::Color4& color) {
    return {uint8_t(color.r()), uint8_t(color.g()), uint8_t(color.b()), uint8_t(color.a())};
}

// Null for nobody.
Ref* targetOf(int target, const ZYRReader* reader) {
    // 1 is the root node of the animation manager and 2 the owner of the reader. Any other number
    // gives null, which the parsers of callbacks take as "no target".
    if (target == 1) return reader->getAnimationManager()->getRootNode();
    return target == 2 ? reader->getOwner() : nullptr;
}

ZRP::AnimationCurveData curveOf(const ZyreamInfo::AnimationCurveData& message) {
    ZRP::AnimationCurveData curve;
    // Four values for five members: tangentMode isn't filled from the message and keeps its
    // default of 0. The order must follow the declaration of KeyframeData.
    for (const ZyreamInfo::KeyframeData& key : message.keys())
        curve.keys.push_back({key.time(), key.value(), key.inslope(), key.outslope()});
    curve.preInfinity = message.preinfinity();
    curve.postInfinity = message.postinfinity();
    return curve;
}

ZRP::GradientNEWData gradientOf(const ZyreamInfo::GradientNEWData& message) {
    ZRP::GradientNEWData gradient;
    // Times are cut to 16 bits. 65535, the end of the gradient, still fits, but 65536 would wrap
    // round to 0.
    for (const ZyreamInfo::Color3BData& key : message.colorkeys())
        gradient.colorKeys.push_back({uint16_t(key.time()), colorOf(key.color())});
    for (const ZyreamInfo::AlphaData& key : message.alphakeys())
        gradient.alphaKeys.push_back({uint16_t(key.time()), uint16_t(key.alpha())});
    return gradient;
}

}   // namespace

Vec2 pairOf(const ZyreamInfo::Value& value) {
    return {value.vec2().x(), value.vec2().y()};
}

// The message holds a number and the reader has the text for it. The result is a reference to the
// reader's string, so code that keeps the text must copy it.
const std::string& textOf(const Property& property, const ZyreamInfo::Value& value) {
    return property.reader->readCachedString(value.intvalue());
}

Vec2 parsePropTypePosition(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::Position& p = value.position();
    // The rest value keeps the numbers of the file with their corner and units, while the caller
    // gets the finished position. Both come from the same message, but they aren't
    // interchangeable: 50 percent of a width of 400 is noted as 50 and returned as 200.
    noteRest(property, [&] { return ValueList{p.x(), p.y(), p.referencecorner(), p.xunit(), p.yunit()}; });
    return getAbsolutePosition({p.x(), p.y()}, p.referencecorner(), p.xunit(), p.yunit(),
                               property.reader->getAnimationManager()->getContainerSize(property.parent));
}

engine::Size parsePropTypeSize(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::Size& size = value.size();
    // Percentages and margins refer to the parent's size, so the parent must have its own size
    // before its children are read. Unlike a position, a size isn't noted for the timeline.
    return getAbsoluteSize({size.width(), size.height()}, size.widthunit(), size.heightunit(),
                           property.reader->getAnimationManager()->getContainerSize(property.parent));
}

Vec2 parsePropTypeScaleLock(const Property& property, const ZyreamInfo::Value& value) {
    const Vec2 scale = pairOf(value);
    // This parser changes the node itself, where its neighbours leave that to the caller.
    property.node->setScale(scale.x, scale.y);
    noteRest(property, [&] { return ValueList{scale.x, scale.y, 0}; });
    return scale;
}

float parsePropTypeDegrees(const Property& property, const ZyreamInfo::Value& value) {
    return noteRestOf(property, value.floatvalue());
}

FloatVar parsePropTypeFloatVar(const Property& property, const ZyreamInfo::Value& value) {
    // The message has no type of its own for a number with variance: x is the value and y the
    // variance.
    return {value.vec2().x(), value.vec2().y()};
}

bool parsePropTypeCheck(const Property& property, const ZyreamInfo::Value& value) {
    return noteRestOf(property, value.boolvalue());
}

engine::SpriteFrame* parsePropTypeSpriteFrame(const Property& property, const ZyreamInfo::Value& value) {
    const std::string& frameName = property.reader->readCachedString(value.spriteframe().framename());
    const std::string& sheet = property.reader->readCachedString(value.spriteframe().spritesheet());
    // Without a name there is nothing to look up, and the timeline isn't told of the property
    // either.
    if (frameName.empty()) return nullptr;
    engine::SpriteFrame* frame = property.reader->getSpriteFrameByName(frameName, sheet, true);
    // A frame is an object and not a plain value, so it takes this way instead of noteRest. The
    // manager gets the frame itself and also the two names it was found by.
    if (property.reader->isAnimated(property.name)) {
        property.reader->getAnimationManager()->setObject(frame, property.node, property.name);
        property.reader->getAnimationManager()->addSpriteFrameForNode(property.node, property.name, frameName, sheet);
    }
    return frame;
}

engine::Texture* parsePropTypeTexture(const Property& property, const ZyreamInfo::Value& value) {
    const std::string file = property.reader->getZYRRootPath() + textOf(property, value);
    return file.empty() ? nullptr : textures().addImage(file);
}

engine::SpriteFrame* parsePropTypeTexture2(const Property& property, const ZyreamInfo::Value& value) {
    const std::string& frame = textOf(property, value);
    // The text names a sprite frame here, where parsePropTypeTexture takes it as the path of an
    // image file.
    return frame.empty() ? nullptr : property.reader->getSpriteFrameByName(frame, "", true);
}

uint8_t parsePropTypeByte(const Property& property, const ZyreamInfo::Value& value) {
    // The number is cut to eight bits before it is noted, so the rest value and the returned one
    // agree: 256 gives 0 in both.
    return noteRestOf(property, uint8_t(value.intvalue()));
}

engine::Color3 parsePropTypeColor3(const Property& property, const ZyreamInfo::Value& value) {
    const engine::Color3 color = colorOf(value.color3());
    // Noted from the converted colour and not from the message, so the timeline restores exactly
    // what the node received.
    noteRest(property, [&] { return Dict{{"r", color.r}, {"g", color.g}, {"b", color.b}}; });
    return color;
}

engine::Color4 parsePropTypeColor4(const Property& property, const ZyreamInfo::Value& value) {
    const engine::Color4 color = colorOf(value.color4());
    noteRest(property, [&] { return Dict{{"r", color.r}, {"g", color.g}, {"b", color.b}, {"a", color.a}}; });
    return color;
}

ColorVar parsePropTypeColor4FVar(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::Color4FVar& c = value.color4fvar();
    // Eight numbers in a row become a colour and its variance. They stay floating-point, without
    // the cut to eight bits that colorOf makes.
    return {{c.r(), c.g(), c.b(), c.a()}, {c.varr(), c.varg(), c.varb(), c.vara()}};
}

Flip parsePropTypeFlip(const Property& property, const ZyreamInfo::Value& value) {
    return {value.flip().flipx(), value.flip().flipy()};
}

engine::BlendFunc parsePropTypeBlendFunc(const Property& property, const ZyreamInfo::Value& value) {
    return {uint32_t(value.mode().src()), uint32_t(value.mode().dst())};
}

// --- Texts and names of files ---

std::string parsePropTypeFntFile(const Property& property, const ZyreamInfo::Value& value) {
    return property.reader->getZYRRootPath() + textOf(property, value);
}

std::string parsePropTypeText(const Property& property, const ZyreamInfo::Value& value) {
    // textOf gives a reference, but noteRestOf takes its argument by value, so the caller receives
    // a copy of its own.
    return noteRestOf(property, textOf(property, value));
}

std::vector<FramePath> parsePropTypeFrameSet(const Property& property, const ZyreamInfo::Value& value) {
    std::vector<FramePath> paths;
    for (const ZyreamInfo::SpriteFrame& frame : value.frameset().frames()) {
        const std::string& frameName = property.reader->readCachedString(frame.framename());
        const std::string& sheet = property.reader->readCachedString(frame.spritesheet());
        // The name is used bare, without the root path, if it is empty or if the configuration
        // ignores the paths of scenes. An empty name still adds an entry, which keeps the list as
        // long as the set in the file.
        if (frameName.empty() || EngineConfig::getIgnoreScenePath()) {
            paths.push_back({frameName, false});
        } else if (sheet.empty()) {
            // With root "ui/" and the name "a.png", the entry is "ui/a.png" with false: an image
            // file of its own.
            paths.push_back({property.reader->getZYRRootPath() + frameName, false});
        } else {
            // With the sheet "s.plist" as well, "ui/s.plist" is loaded first and the entry is
            // "a.png" with true: a frame to be found by name. The root path belongs to the sheet
            // here, not to the frame.
            property.reader->loadSheet(property.reader->getZYRRootPath() + sheet);
            paths.push_back({frameName, true});
        }
    }
    return paths;
}

// --- Functions and files ---

BlockData parsePropTypeBlock(const Property& property, const ZyreamInfo::Value& value) {
    Ref* target = targetOf(value.block().target(), property.reader);
    const std::string& name = property.reader->readCachedString(value.block().selectorname());
    // Both are needed: a name without a target can't be resolved, nor a target without a name. The
    // caller then gets an empty BlockData.
    if (!target || name.empty()) return {};
    // The member pointer chooses which question the resolver is asked. Menu items and controls
    // have different ones, which is why parsePropTypeBlockControl differs here.
    return {resolve(&ZYRSelectorResolver::onResolveZYRQxMenuItemSelector, target, name, property.reader), target};
}

BlockControlData parsePropTypeBlockControl(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::BlockControl& block = value.block_control();
    Ref* target = targetOf(block.target(), property.reader);
    const std::string& name = property.reader->readCachedString(block.selectorname());
    if (!target || name.empty()) return {};
    // The events that trigger the function travel with it unchanged, as the number from the file.
    return {resolve(&ZYRSelectorResolver::onResolveZYRQxControlSelector, target, name, property.reader), target,
            block.controlevents()};
}

CallbacksData parsePropTypeCallbacks(const Property& property, const ZyreamInfo::Value& value) {
    const std::string& name = property.reader->readCachedString(value.callbacks().callbackname());
    // Nothing is resolved at this point; the name and target are handed on. An empty name forces
    // the target to null, but an unknown target still leaves the name in place.
    return {name, name.empty() ? nullptr : targetOf(value.callbacks().target(), property.reader)};
}

// --- Animated figures, materials and module particles ---

Vec3 parsePropTypeFloatXYZ(const Property& property, const ZyreamInfo::Value& value) {
    return {value.vec3().x(), value.vec3().y(), value.vec3().z()};
}

SkeletonFrame parsePropTypeSkelFrame(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::SkelFrame& message = value.skelframe();
    // The animation's name comes from the reader's cache, whereas parsePropTypeBakeAnimation finds
    // it written out in the message.
    const SkeletonFrame frame{property.reader->readCachedString(message.animation()), message.progress(),
                              message.loop()};
    noteRest(property, [&] {
        // A timeline value has no type for skeleton frames, so the three parts are noted under
        // these keys. Code that reads the rest value back depends on their spelling.
        return Dict{{"animation", frame.animation}, {"progress", frame.progress}, {"loop", frame.loop}};
    });
    return frame;
}

ZyrBakeNodeFrame parsePropTypeBakeAnimation(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::BakeAnimation& message = value.bakeanimation();
    return {message.animationname(), message.starttime(), message.loop()};
}

int parsePropTypePercent(const Property& property, const ZyreamInfo::Value& value) {
    return value.percent().value();
}

LocalizationModel parsePropTypeLocalization(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::LocalizationModel& model = value.localization();
    return {model.localized(), model.usecustomfile(), model.customfilepath(), model.key()};
}

bool parsePropTypeSeparatorCheck(const Property& property, const ZyreamInfo::Value& value) {
    return noteRestOf(property, value.boolvalue());
}

MaterialBall parsePropTypeMaterialBall(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::MaterialBall& ball = value.materialball();
    // The parameters are copied out of the message through its iterators, so the result can
    // outlive it.
    return {ball.materialballpath(), {ball.params().begin(), ball.params().end()}};
}

ZRP::MinMaxGradientData parsePropTypeMinMaxGradientData(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::MinMaxGradientData& data = value.minmaxgradientdata();
    // The constructor takes the state first and then min before max, for colours and gradients
    // alike. Swapped arguments would still compile, as each pair has one type. The state is cast
    // without a check of its range.
    return {ZRP::MinMaxGradientState(data.minmaxstate()), colorOf(data.mincolor()), colorOf(data.maxcolor()),
            gradientOf(data.mingradient()), gradientOf(data.maxgradient())};
}

ZRP::MinMaxCurveData parsePropTypeMinMaxCurveData(const Property& property, const ZyreamInfo::Value& value) {
    const ZyreamInfo::MinMaxCurveData& data = value.minmaxcurvedata();
    // The order is the reverse of the gradient's: max comes before min, following the declaration
    // of MinMaxCurveData, and the state is last.
    return {data.scalar(), curveOf(data.maxcurve()), curveOf(data.mincurve()), data.minmaxstate()};
}

ZRP::EmissionData parsePropTypeEmissionData(const Property& property, const ZyreamInfo::Value& value) {
    ZRP::EmissionData data;
    // The count keeps its low 16 bits: 65535 is the most a burst can hold, and 70000 would become
    // 4464.
    for (const ZyreamInfo::BurstData& burst : value.emissiondata().bursts())
        data.bursts.push_back({burst.time(), uint16_t(burst.count())});
    return data;
}

}   // namespace zyream
