// From the file's values to the engine's.

#include "engine/app/EngineConfig.h"
#include "engine/textures/Textures.h"
#include "game/proto/Value.pb.h"
#include "game/zyream/loaders/Bindings.h"
#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/loaders/Places.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

namespace {

// Tells the timeline where an animated property rests: sequences that don't animate it put it back there.
template <class Make> void noteRest(Node* node, ZYRReader* reader, const std::string& name, Make value) {
    // The value comes as a function so that the list, dictionary or text is built only for names
    // that are animated.
    if (reader->isAnimated(name)) reader->getAnimationManager()->setBaseValue(value(), node, name);
}

// Answers the value unchanged, so that a converter can note and return it in one step. This suits
// kinds whose resting value is the very value that the handler gets; kinds that rest as a list or
// a dictionary call `noteRest` themselves.
template <class T> T noteRestOf(Node* node, ZYRReader* reader, const std::string& name, T plain) {
    noteRest(node, reader, name, [&] { return Value(plain); });
    return plain;
}

// Colours keep the low eight bits of each component.
engine::Color3 colorOf(const ZyreamInfo::Color3& color) {
    // A component of 300 becomes 44 (300 - 256), and 256 becomes 0; nothing is clamped to 255.
    return {uint8_t(color.r()), uint8_t(color.g()), uint8_t(color.b())};
}

// Alpha is cut in the same way, so 256 gives 0 and not full alpha.
engine::Color4 colorOf(const ZyreamInfo::Color4& color) {
    return {uint8_t(color.r()), uint8_t(color.g()), uint8_t(color.b()), uint8_t(color.a())};
}

// A value without a `vec2` is no error: protobuf then answers a default message, and its default
// numbers are used.
Vec2 pairOf(const ZyreamInfo::Value& value) {
    return {value.vec2().x(), value.vec2().y()};
}

// Texts are stored once in the file's string table, and the value holds only the number of its
// entry. The answer refers to the reader's own string, so converters that return a `std::string`
// copy it.
const std::string& textOf(const ZyreamInfo::Value& value, const ZYRReader* reader) {
    return reader->readCachedString(value.intvalue());
}

// Null for nobody.
Ref* targetOf(int target, const ZYRReader* reader) {
    // 1 is the root node of the file being read, 2 the owner that was given to the reader. Other
    // numbers name nobody, and the callers then leave the function unbound.
    if (target == 1) return reader->getAnimationManager()->getRootNode();
    return target == 2 ? reader->getOwner() : nullptr;
}

// Keys keep the order of the file; nothing is sorted here.
ZRP::AnimationCurveData curveOf(const ZyreamInfo::AnimationCurveData& message) {
    ZRP::AnimationCurveData curve;
    for (const ZyreamInfo::KeyframeData& key : message.keys())
        curve.keys.push_back({key.time(), key.value(), key.inslope(), key.outslope()});
    curve.preInfinity = message.preinfinity();
    curve.postInfinity = message.postinfinity();
    return curve;
}

// Colour keys and alpha keys are separate lists, each with its own times, and they may differ in
// length. Times and alphas are narrowed to 16 bits, so they must lie between 0 and 65535, whereas
// the colours themselves have 8 bits a component.
ZRP::GradientNEWData gradientOf(const ZyreamInfo::GradientNEWData& message) {
    ZRP::GradientNEWData gradient;
    for (const ZyreamInfo::Color3BData& key : message.colorkeys())
        gradient.colorKeys.push_back({uint16_t(key.time()), colorOf(key.color())});
    for (const ZyreamInfo::AlphaData& key : message.alphakeys())
        gradient.alphaKeys.push_back({uint16_t(key.time()), uint16_t(key.alpha())});
    return gradient;
}

}   // namespace

Vec2 NodeLoader::parsePropTypePosition(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                       const ZyreamInfo::Value& value) {
    const ZyreamInfo::Position& p = value.position();
    // The timeline gets the raw numbers with their corner and units, not the result below, because
    // the absolute place depends on the parent's size. The five entries are told apart only by
    // their order.
    noteRest(node, reader, name, [&] { return ValueList{p.x(), p.y(), p.referencecorner(), p.xunit(), p.yunit()}; });
    return getAbsolutePosition({p.x(), p.y()}, p.referencecorner(), p.xunit(), p.yunit(),
                               reader->getAnimationManager()->getContainerSize(parent));
}

// Unlike a position, a point has no corner or units and is passed on as it stands. Its resting
// value isn't noted.
Vec2 NodeLoader::parsePropTypePoint(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return pairOf(value);
}

Vec2 NodeLoader::parsePropTypePointLock(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return pairOf(value);
}

// Width and height have a unit each and are resolved separately from the node's own size, against
// the container size of the parent. The parent's size must therefore be set before its children
// are read.
engine::Size NodeLoader::parsePropTypeSize(Node* node, Node* parent, ZYRReader* reader,
                                           const ZyreamInfo::Value& value) {
    const ZyreamInfo::Size& size = value.size();
    return getAbsoluteSize({size.width(), size.height()}, size.widthunit(), size.heightunit(),
                           reader->getAnimationManager()->getContainerSize(parent));
}

Vec2 NodeLoader::parsePropTypeScaleLock(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                        const ZyreamInfo::Value& value) {
    const Vec2 scale = pairOf(value);
    // The scale is set here and not left to the handler, so it takes effect even when
    // `handleProperties` runs with `apply` off.
    node->setScale(scale.x, scale.y);
    // The list has a third entry, which is 0 for each node; the two scales come first.
    noteRest(node, reader, name, [&] { return ValueList{scale.x, scale.y, 0}; });
    return scale;
}

float NodeLoader::parsePropTypeFloat(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return value.floatvalue();
}

// The angle is noted and returned in the file's own unit and direction; turning it into what the
// node needs is left to the handler.
float NodeLoader::parsePropTypeDegrees(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                       const ZyreamInfo::Value& value) {
    return noteRestOf(node, reader, name, value.floatvalue());
}

// The number comes without any scaling; a handler that needs one has to do it.
float NodeLoader::parsePropTypeFloatScale(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return value.floatvalue();
}

int NodeLoader::parsePropTypeInteger(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return value.intvalue();
}

int NodeLoader::parsePropTypeIntegerLabeled(Node* node, Node* parent, ZYRReader* reader,
                                            const ZyreamInfo::Value& value) {
    return value.intvalue();
}

// The pair travels in the `vec2` field: x fills the first member and y the second.
FloatVar NodeLoader::parsePropTypeFloatVar(Node* node, Node* parent, ZYRReader* reader,
                                           const ZyreamInfo::Value& value) {
    return {value.vec2().x(), value.vec2().y()};
}

bool NodeLoader::parsePropTypeCheck(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                    const ZyreamInfo::Value& value) {
    return noteRestOf(node, reader, name, value.boolvalue());
}

engine::SpriteFrame* NodeLoader::parsePropTypeSpriteFrame(Node* node, Node* parent, ZYRReader* reader,
                                                          const std::string& name, const ZyreamInfo::Value& value) {
    const std::string& frameName = reader->readCachedString(value.spriteframe().framename());
    const std::string& sheet = reader->readCachedString(value.spriteframe().spritesheet());
    // Without a name there is nothing to look up. This leaves before the timeline is told, so an
    // animated property with an empty name gets no resting frame.
    if (frameName.empty()) return nullptr;
    engine::SpriteFrame* frame = reader->getSpriteFrameByName(frameName, sheet, true);
    // Frames are objects, so they go through `setObject` and not through `setBaseValue` as other
    // resting values do. The names are handed over as well, since the frame alone doesn't say
    // which sheet it was asked from.
    if (reader->isAnimated(name)) {
        reader->getAnimationManager()->setObject(frame, node, name);
        reader->getAnimationManager()->addSpriteFrameForNode(node, name, frameName, sheet);
    }
    return frame;
}

engine::Texture* NodeLoader::parsePropTypeTexture(Node* node, Node* parent, ZYRReader* reader,
                                                  const ZyreamInfo::Value& value) {
    // The two parts are joined without a separator, so the root path has to bring its own: `ui/`
    // and `a.png` give `ui/a.png`.
    const std::string file = reader->getZYRRootPath() + textOf(value, reader);
    return file.empty() ? nullptr : textures().addImage(file);
}

// The value holds a frame's name here, not an image file's, so the root path isn't put before it.
// An empty name gives null without a lookup.
engine::SpriteFrame* NodeLoader::parsePropTypeTexture2(Node* node, Node* parent, ZYRReader* reader,
                                                       const ZyreamInfo::Value& value) {
    const std::string& frame = textOf(value, reader);
    return frame.empty() ? nullptr : reader->getSpriteFrameByName(frame, "", true);
}

// Narrowed before it is noted, so that the timeline and the handler get the same number: 300 is 44
// for both, and -1 is 255.
uint8_t NodeLoader::parsePropTypeByte(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                      const ZyreamInfo::Value& value) {
    return noteRestOf(node, reader, name, uint8_t(value.intvalue()));
}

engine::Color3 NodeLoader::parsePropTypeColor3(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                               const ZyreamInfo::Value& value) {
    const engine::Color3 color = colorOf(value.color3());
    // The timeline gets the components by name, after they were cut to eight bits. Code that reads
    // this resting value depends on the keys `r`, `g` and `b`.
    noteRest(node, reader, name, [&] { return Dict{{"r", color.r}, {"g", color.g}, {"b", color.b}}; });
    return color;
}

engine::Color4 NodeLoader::parsePropTypeColor4(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                               const ZyreamInfo::Value& value) {
    const engine::Color4 color = colorOf(value.color4());
    // As for three components, with alpha under the key `a`.
    noteRest(node, reader, name, [&] { return Dict{{"r", color.r}, {"g", color.g}, {"b", color.b}, {"a", color.a}}; });
    return color;
}

// The first group holds the colour, the second how far each component may vary. Components stay as
// the file has them, without the cut to eight bits that the other colours get.
ColorVar NodeLoader::parsePropTypeColor4FVar(Node* node, Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value) {
    const ZyreamInfo::Color4FVar& c = value.color4fvar();
    return {{c.r(), c.g(), c.b(), c.a()}, {c.varr(), c.varg(), c.varb(), c.vara()}};
}

Flip NodeLoader::parsePropTypeFlip(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return {value.flip().flipx(), value.flip().flipy()};
}

// Source comes first, then destination. The numbers are passed on unchecked, so the file must hold
// factors that the renderer knows.
engine::BlendFunc NodeLoader::parsePropTypeBlendFunc(Node* node, Node* parent, ZYRReader* reader,
                                                     const ZyreamInfo::Value& value) {
    return {uint32_t(value.mode().src()), uint32_t(value.mode().dst())};
}

// --- Texts and names of files ---

std::string NodeLoader::parsePropTypeFntFile(Node* node, Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value) {
    // The root path is put before the name here, so handlers must not add it again. The converters
    // for TTF fonts, skeletons, atlases and materials below return the bare name instead.
    return reader->getZYRRootPath() + textOf(value, reader);
}

std::string NodeLoader::parsePropTypeString(Node* node, Node* parent, ZYRReader* reader,
                                            const ZyreamInfo::Value& value) {
    return textOf(value, reader);
}

// The one converter of plain texts that notes a resting value, so a label's text can be animated;
// `parsePropTypeString` doesn't note its own.
std::string NodeLoader::parsePropTypeText(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                          const ZyreamInfo::Value& value) {
    return noteRestOf(node, reader, name, textOf(value, reader));
}

std::string NodeLoader::parsePropTypeFontTTF(Node* node, Node* parent, ZYRReader* reader,
                                             const ZyreamInfo::Value& value) {
    return textOf(value, reader);
}

// The name is returned without the root path; whoever loads the skeleton has to find the file from
// that.
std::string NodeLoader::parsePropTypeSpineSkel(Node* node, Node* parent, ZYRReader* reader,
                                               const ZyreamInfo::Value& value) {
    return textOf(value, reader);
}

std::string NodeLoader::parsePropTypeSpineAtlas(Node* node, Node* parent, ZYRReader* reader,
                                                const ZyreamInfo::Value& value) {
    return textOf(value, reader);
}

std::string NodeLoader::parsePropTypeMaterialFile(Node* node, Node* parent, ZYRReader* reader,
                                                  const ZyreamInfo::Value& value) {
    return textOf(value, reader);
}

// Gives one path for each frame of the file, in the same order. The flag says whether the name is
// to be looked up in a loaded sheet (true) or is a file's (false). With the root path `ui/`, frame
// `a.png` without a sheet gives `ui/a.png` and false; with the sheet `s.plist` it gives `a.png`
// and true.
std::vector<FramePath> NodeLoader::parsePropTypeFrameSet(Node* node, Node* parent, ZYRReader* reader,
                                                         const std::string& name, const ZyreamInfo::Value& value) {
    std::vector<FramePath> paths;
    for (const ZyreamInfo::SpriteFrame& frame : value.frameset().frames()) {
        const std::string& frameName = reader->readCachedString(frame.framename());
        const std::string& sheet = reader->readCachedString(frame.spritesheet());
        // An empty name still takes its place in the list, so the frames after it keep their
        // positions. When scene paths are ignored, the bare name is used and no sheet is loaded,
        // even if the file names one.
        if (frameName.empty() || EngineConfig::getIgnoreScenePath()) {
            paths.push_back({frameName, false});
        } else if (sheet.empty()) {
            paths.push_back({reader->getZYRRootPath() + frameName, false});
        } else {
            // The frame's name means something only once its sheet is loaded, so this comes before
            // the path is handed on. The call is made for each frame, also when several share one
            // sheet.
            reader->loadSheet(reader->getZYRRootPath() + sheet);
            paths.push_back({frameName, true});
        }
    }
    return paths;
}

// --- Functions and files ---

BlockData NodeLoader::parsePropTypeBlock(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    Ref* target = targetOf(value.block().target(), reader);
    const std::string& name = reader->readCachedString(value.block().selectorname());
    // Half a binding is of no use: without a target or a name, the answer is empty and nobody is
    // asked to resolve it.
    if (!target || name.empty()) return {};
    return {resolve(&ZYRSelectorResolver::onResolveZYRQxMenuItemSelector, target, name, reader), target};
}

// Works like `parsePropTypeBlock`, but asks for a control's function and adds the events that
// trigger it. The two kinds of function have different resolver methods, so they can't stand in
// for each other.
BlockControlData NodeLoader::parsePropTypeBlockControl(Node* node, Node* parent, ZYRReader* reader,
                                                       const ZyreamInfo::Value& value) {
    const ZyreamInfo::BlockControl& block = value.block_control();
    Ref* target = targetOf(block.target(), reader);
    const std::string& name = reader->readCachedString(block.selectorname());
    if (!target || name.empty()) return {};
    return {resolve(&ZYRSelectorResolver::onResolveZYRQxControlSelector, target, name, reader), target,
            block.controlevents()};
}

// Nothing is resolved here; the handler gets the name itself. An empty name also drops the target,
// but a name whose target is nobody is kept, with a null target.
CallbacksData NodeLoader::parsePropTypeCallbacks(Node* node, Node* parent, ZYRReader* reader,
                                                 const ZyreamInfo::Value& value) {
    const std::string& name = reader->readCachedString(value.callbacks().callbackname());
    return {name, name.empty() ? nullptr : targetOf(value.callbacks().target(), reader)};
}

Node* NodeLoader::parsePropTypeZYRFile(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value,
                                       const std::string& vorbelName, const std::string& nodeKey) {
    // The other file may hold nodes of this loader, with custom properties of their own.
    Dict own = std::exchange(_customProperties, {});
    // The file is read under this node's parent, not under the node itself, and all its nodes are
    // finished when the call returns. Files within files work too, as each level keeps its saved
    // properties in its own local variable.
    Node* root = reader->readSubFile(textOf(value, reader), parent, nodeKey);
    // Whatever the other file's nodes left behind is dropped here, so `getCustomProperties()`
    // speaks of this node again.
    _customProperties = std::move(own);
    return root;
}

// --- Animated figures, materials and module particles ---

Vec2 NodeLoader::parsePropTypeFloatXY(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return pairOf(value);
}

Vec3 NodeLoader::parsePropTypeFloatXYZ(Node* node, Node* parent, ZYRReader* reader, const ZyreamInfo::Value& value) {
    return {value.vec3().x(), value.vec3().y(), value.vec3().z()};
}

SkeletonFrame NodeLoader::parsePropTypeSkelFrame(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                                 const ZyreamInfo::Value& value) {
    const ZyreamInfo::SkelFrame& message = value.skelframe();
    // The animation's name is a number in the string table, so it is looked up before it is noted;
    // the timeline and the handler both get the text.
    const SkeletonFrame frame{reader->readCachedString(message.animation()), message.progress(), message.loop()};
    noteRest(node, reader, name, [&] {
        return Dict{{"animation", frame.animation}, {"progress", frame.progress}, {"loop", frame.loop}};
    });
    return frame;
}

// Shares its type with `parsePropTypeSkelFrame`, but the start time fills the place of the
// progress. The name stands in the message itself and needs no lookup, and no resting value is
// noted.
SkeletonFrame NodeLoader::parsePropTypeBakeAnimation(Node* node, Node* parent, ZYRReader* reader,
                                                     const ZyreamInfo::Value& value) {
    const ZyreamInfo::BakeAnimation& message = value.bakeanimation();
    return {message.animationname(), message.starttime(), message.loop()};
}

// Passed on without a check of its range, and without a resting value, although the name is at
// hand.
int NodeLoader::parsePropTypePercent(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                     const ZyreamInfo::Value& value) {
    return value.percent().value();
}

// Path and key are taken straight from the message, not through the string table.
LocalizationModel NodeLoader::parsePropTypeLocalization(Node* node, Node* parent, ZYRReader* reader,
                                                        const std::string& name, const ZyreamInfo::Value& value) {
    const ZyreamInfo::LocalizationModel& model = value.localization();
    return {model.localized(), model.usecustomfile(), model.customfilepath(), model.key()};
}

bool NodeLoader::parsePropTypeSeparatorCheck(Node* node, Node* parent, ZYRReader* reader, const std::string& name,
                                             const ZyreamInfo::Value& value) {
    return noteRestOf(node, reader, name, value.boolvalue());
}

// The parameters are copied out of the message's map, whose order protobuf leaves open, so nothing
// may depend on the order in which they arrive.
NodeLoader::MaterialBall NodeLoader::parsePropTypeMaterialBall(Node* node, Node* parent, ZYRReader* reader,
                                                               const ZyreamInfo::Value& value) {
    const ZyreamInfo::MaterialBall& ball = value.materialball();
    return {ball.materialballpath(), {ball.params().begin(), ball.params().end()}};
}

ZRP::MinMaxGradientData NodeLoader::parsePropTypeMinMaxGradientData(Node* node, Node* parent, ZYRReader* reader,
                                                                    const std::string& name,
                                                                    const ZyreamInfo::Value& value) {
    const ZyreamInfo::MinMaxGradientData& data = value.minmaxgradientdata();
    // The members are filled by position, minimum before maximum. Both colours and both gradients
    // are converted whatever the state says, so choosing the ones that count is left to the user
    // of the data.
    return {ZRP::MinMaxGradientState(data.minmaxstate()), colorOf(data.mincolor()), colorOf(data.maxcolor()),
            gradientOf(data.mingradient()), gradientOf(data.maxgradient())};
}

ZRP::MinMaxCurveData NodeLoader::parsePropTypeMinMaxCurveData(Node* node, Node* parent, ZYRReader* reader,
                                                              const std::string& name, const ZyreamInfo::Value& value) {
    const ZyreamInfo::MinMaxCurveData& data = value.minmaxcurvedata();
    // Here the maximum comes before the minimum, the other way round from the gradient above. Both
    // curves have the same type, so the compiler wouldn't notice if they were swapped.
    return {data.scalar(), curveOf(data.maxcurve()), curveOf(data.mincurve()), data.minmaxstate()};
}

// Bursts keep the file's order, and a message without any gives an empty list. The count is
// narrowed to 16 bits, so it must not exceed 65535.
ZRP::EmissionData NodeLoader::parsePropTypeEmissionData(Node* node, Node* parent, ZYRReader* reader,
                                                        const std::string& name, const ZyreamInfo::Value& value) {
    ZRP::EmissionData data;
    for (const ZyreamInfo::BurstData& burst : value.emissiondata().bursts())
        data.bursts.push_back({burst.time(), uint16_t(burst.count())});
    return data;
}

}   // namespace zyream
