/*
 * Describes scene classes as constant data: each has a name, the name of its base and a list of
 * the properties it adds, and each property has a kind that tells how its value is stored. Looking
 * up one property walks from the class towards its root and stops at the first match. Collecting
 * all of them goes the other way, from the root down, and lets later lists replace earlier
 * entries. The data is constant and needs no setup before use.
 */
#pragma once

#include <algorithm>
#include <span>
#include <string_view>
#include <vector>

// The classes that a scene file may name, and the properties of each. The loaders that read scene files and the
// compiler that writes them both go by this table.
namespace zyream {

// How a property's value is stored and read; the numbers stand in the files.
enum class PropertyKind {
    // Existing files hold these numbers, so a kind must keep its own even when the list is sorted
    // anew or one falls out of use. A new kind takes the next free number, 47.
    Position = 0,
    Size = 1,
    Point = 2,
    PointLock = 3,
    ScaleLock = 4,
    Degrees = 5,
    Integer = 6,
    Float = 7,
    FloatVar = 8,
    Check = 9,
    SpriteFrame = 10,
    Texture = 11,
    Byte = 12,
    Color3 = 13,
    Color4FVar = 14,
    Flip = 15,
    BlendFunc = 16,
    FntFile = 17,
    Text = 18,
    FontTTF = 19,
    IntegerLabeled = 20,
    Block = 21,
    Animation = 22,
    ZYRFile = 23,
    String = 24,
    BlockControl = 25,
    FloatScale = 26,
    FloatXY = 27,
    SkelFrame = 28,
    SpineSkel = 29,
    SpineAtlas = 30,
    FrameSet = 31,
    Percent = 32,
    Color4 = 33,
    Callbacks = 34,
    Localization = 35,
    TableviewZyrFile = 36,
    PbVertsFile = 37,
    SeparatorCheck = 38,
    MinMaxGradientData = 39,
    MinMaxCurveData = 40,
    EmissionData = 41,
    FloatXYZ = 42,
    MaterialFile = 43,
    MaterialBall = 44,
    BakeDataFile = 45,
    BakeAnimation = 46,
};

// The name is a view that owns nothing. In the lists below it points to a string literal, which
// lives as long as the program, so copies of an entry stay valid as well.
struct SceneProperty {
    std::string_view name;
    PropertyKind kind;
};

// A class is pure data: a new one takes a property list and an entry in kSceneClasses, while the
// functions at the end stay as they are.
struct SceneClass {
    // The functions in this header do not look at the trait. findSceneClass returns QxControl like
    // any other class, and propertiesOf uses the table's order even for KeepsOrder, so callers
    // have to heed it themselves.
    enum Trait {
        Plain,
        Abstract,     // only a base: no file names it
        KeepsOrder,   // files list its properties in the order of their source, not of this table
    };

    std::string_view name;
    // A name and not a pointer, resolved through findSceneClass at each step. A name without an
    // entry in the table ends the chain.
    std::string_view base;   // the class whose properties it has as well
    // Only what the class adds or reads in its own way. An empty list means that it has just the
    // properties of its base.
    std::span<const SceneProperty> properties;
    Trait trait = Plain;
};

// Some properties rely on earlier ones (a font's size on its name), so the order within a list counts.
namespace scene {

using enum PropertyKind;

// The root list: each class in the table reaches it through its bases. A name added here therefore
// turns up in all of them, except where a list further down has the same name and replaces it.
inline constexpr SceneProperty kNode[] = {
    {"position", Position},
    {"anchorPoint", Point},
    {"contentSize", Size},
    {"scale", ScaleLock},
    {"rotation", Degrees},
    {"rotationX", Degrees},
    {"rotationY", Degrees},
    {"skew", FloatXY},
    {"visible", Check},
    {"ignoreAnchorPointForPosition", Check},
    {"cascadeOpacityEnabled", Check},
    {"cascadeColorEnabled", Check},
    {"tag", Integer},
    {"opacity", Byte},
    {"color", Color3},
};
inline constexpr SceneProperty kFile[] = {{"zyrFile", ZYRFile}};

// Through QxLayer these two also reach the menu, the colour layers and the game's own screens.
inline constexpr SceneProperty kLayer[] = {{"isTouchEnabled", Check}, {"isAccelerometerEnabled", Check}};
// Colour and opacity are not repeated here, since they come from kNode by way of QxLayer.
inline constexpr SceneProperty kLayerColor[] = {{"blendFunc", BlendFunc}};
// QxLayerGradient is based on QxLayer and not on QxLayerColor, so blendFunc has to be listed once
// more.
inline constexpr SceneProperty kLayerGradient[] = {
    {"startColor", Color3}, {"endColor", Color3},     {"startOpacity", Byte},
    {"endOpacity", Byte},   {"blendFunc", BlendFunc}, {"vector", Point},
};

// displayFrame and useMaterial also stand in kTracks with the same kinds; a kind changed here has
// to change there too, or timelines and nodes would store the value differently.
inline constexpr SceneProperty kSprite[] = {
    {"displayFrame", SpriteFrame},  {"flip", Flip}, {"blendFunc", BlendFunc}, {"useMaterial", Check},
    {"materialBall", MaterialBall},
};
inline constexpr SceneProperty kFrameActionSprite[] = {{"frameNamePrefix", String}, {"frameIndex", Byte}};
// Follows the entries of kNode and kSprite in the full list, so the picture and its material are
// handled before the vertices.
inline constexpr SceneProperty kTiledPolygonSprite[] = {{"pbVertsFile", PbVertsFile}};
// QxScale9Sprite is based on QxNode, so nothing of kSprite applies to it: the picture is called
// spriteFrame, and there is no flip or blendFunc.
inline constexpr SceneProperty kScale9Sprite[] = {
    {"spriteFrame", SpriteFrame}, {"preferedSize", Size}, {"insetLeft", Float},
    {"insetTop", Float},          {"insetRight", Float},  {"insetBottom", Float},
};
// Based on QxNode as well, which is why displayFrame is listed here and not inherited from
// QxSprite.
inline constexpr SceneProperty kProgressTimer[] = {
    {"displayFrame", SpriteFrame}, {"type", IntegerLabeled}, {"midpoint", Point},
    {"barChangeRate", Point},      {"percentage", Float},
};

inline constexpr SceneProperty kLabelTTF[] = {
    {"fontName", FontTTF},
    {"fontSize", FloatScale},
    {"string", Text},
    {"horizontalAlignment", IntegerLabeled},
    {"verticalAlignment", IntegerLabeled},
    {"dimensions", Size},
    {"blendFunc", BlendFunc},
    {"localization", Localization},
};
inline constexpr SceneProperty kLabelBMFont[] = {
    {"fntFile", FntFile},
    {"string", Text},
    {"blendFunc", BlendFunc},
    {"localization", Localization},
};

// Not a QxControl, so it has names of its own: isEnabled and block where controls have enabled and
// qxControl. Only enabled is in kTracks, so timelines cannot switch isEnabled.
inline constexpr SceneProperty kMenuItemImage[] = {
    {"normalSpriteFrame", SpriteFrame},
    {"selectedSpriteFrame", SpriteFrame},
    {"disabledSpriteFrame", SpriteFrame},
    {"isEnabled", Check},
    {"block", Block},
};
// Reaches both button classes, QxControlButton and ZYRNodeButton, ahead of their own lists.
inline constexpr SceneProperty kControl[] = {{"enabled", Check}, {"selected", Check}, {"qxControl", BlockControl}};
// Behind the bar: 1 the normal state, 2 pressed, 3 disabled.
inline constexpr SceneProperty kControlButton[] = {
    {"zoomOnTouchDown", Check},
    {"preferedSize", Size},
    {"labelAnchorPoint", Point},
    {"scaleRatio", Float},
    {"localization", Localization},
    {"backgroundSpriteFrame|1", SpriteFrame},
    {"title|1", String},
    {"titleTTF|1", FontTTF},
    {"titleTTFSize|1", FloatScale},
    {"titleColor|1", Color3},
    {"backgroundSpriteFrame|2", SpriteFrame},
    {"title|2", String},
    {"titleTTF|2", FontTTF},
    {"titleTTFSize|2", FloatScale},
    {"titleColor|2", Color3},
    {"backgroundSpriteFrame|3", SpriteFrame},
    {"title|3", String},
    {"titleTTF|3", FontTTF},
    {"titleTTFSize|3", FloatScale},
    {"titleColor|3", Color3},
};
// All three names are in kControlButton too, but the classes share only QxControl. A change meant
// for both kinds of button has to be made in both lists.
inline constexpr SceneProperty kNodeButton[] = {
    {"zoomOnTouchDown", Check}, {"preferedSize", Size}, {"scaleRatio", Float}};

// Two names replace those of kNode. For scale the kind changes, from ScaleLock there to Float
// here. For contentSize the kind stays the same, but the entry moves behind the rest of kNode in
// the full list.
inline constexpr SceneProperty kScrollView[] = {
    {"contentSize", Size},  {"clipsToBounds", Check}, {"bounces", Check},
    {"container", ZYRFile}, {"scale", Float},         {"direction", IntegerLabeled},
};
// Through QxScrollView a table view has scale as a Float, too, and not as the ScaleLock of kNode.
inline constexpr SceneProperty kTableView[] = {{"tableviewZyrFile", TableviewZyrFile}, {"vordering", IntegerLabeled}};

// What both emitter classes have in common, passed on by the abstract QuadParticles. The FloatVar
// entries and the two points, posVar and gravity, return in kTracks with the same kinds, so the
// lists have to change together. The colours are not in kTracks and cannot be animated.
inline constexpr SceneProperty kQuadParticles[] = {
    {"emitterMode", IntegerLabeled},
    {"positionType", IntegerLabeled},
    {"totalParticles", Integer},
    {"posVar", Point},
    {"gravity", Point},
    {"emissionRate", Float},
    {"duration", Float},
    {"life", FloatVar},
    {"startSize", FloatVar},
    {"endSize", FloatVar},
    {"startSpin", FloatVar},
    {"endSpin", FloatVar},
    {"angle", FloatVar},
    {"speed", FloatVar},
    {"tangentialAccel", FloatVar},
    {"radialAccel", FloatVar},
    {"startRadius", FloatVar},
    {"endRadius", FloatVar},
    {"rotatePerSecond", FloatVar},
    {"startColor", Color4FVar},
    {"endColor", Color4FVar},
    {"emitFirstFrameEnabled", Check},
    {"blendFunc", BlendFunc},
};
// The picture is the one thing in which the two emitters differ: QxParticleSystemQuad calls it
// texture, QPLParticleSystem calls it displayFrame. Both store it as a SpriteFrame.
inline constexpr SceneProperty kParticleSystemQuad[] = {{"texture", SpriteFrame}};
inline constexpr SceneProperty kScriptParticles[] = {{"displayFrame", SpriteFrame}};
// ZParticleSystem is based on QxNode and takes nothing from kQuadParticles; Speed here and speed
// there are different names, as case counts. A module that can be switched off begins with its
// SeparatorCheck, followed by its settings, while the Initial and Renderer groups have no such
// switch. New settings belong behind the switch of their module. As the class has the trait
// KeepsOrder, a file may list them in another order than this one.
inline constexpr SceneProperty kModuleParticles[] = {
    {"displayFrame", SpriteFrame},
    {"blendFunc", BlendFunc},
    {"PositionZ", Float},
    {"Rotation3D", FloatXYZ},
    {"LengthInSec", Float},
    {"StartDelay", Float},
    {"Speed", Float},
    {"RandomSeed", Integer},
    {"Looping", Check},
    {"Prewarm", Check},
    {"ScalingMode", IntegerLabeled},
    {"PlayOnAwake", Check},
    {"UseLocalSpace", Check},
    {"InitialModuleLifetime", MinMaxCurveData},
    {"InitialModuleSpeed", MinMaxCurveData},
    {"InitialModuleSize", MinMaxCurveData},
    {"InitialModuleRotation", MinMaxCurveData},
    {"InitialModuleColor", MinMaxGradientData},
    {"InitialModuleGravityModifier", Float},
    {"InitialModuleInheritVelocity", Float},
    {"InitialModuleMaxNumParticles", Integer},
    {"EmissionModuleEnabled", SeparatorCheck},
    {"EmissionModuleType", IntegerLabeled},
    {"EmissionModuleRate", MinMaxCurveData},
    {"EmissionModuleBurst", EmissionData},
    {"ShapeModuleEnabled", SeparatorCheck},
    {"ShapeModuleType", IntegerLabeled},
    {"ShapeModuleRadius", Float},
    {"ShapeModuleRadiusThickness", Float},
    {"ShapeModuleBurstSpread", Check},
    {"ShapeModuleSpreadSpaceThickness", Float},
    {"ShapeModuleAngle", Float},
    {"ShapeModuleLength", Float},
    {"ShapeModuleArc", Float},
    {"ShapeModuleBoxX", Float},
    {"ShapeModuleBoxY", Float},
    {"ShapeModuleBoxZ", Float},
    {"ShapeModuleRandomDirection", Check},
    {"VelocityModuleEnabled", SeparatorCheck},
    {"VelocityModuleXCurve", MinMaxCurveData},
    {"VelocityModuleYCurve", MinMaxCurveData},
    {"VelocityModuleZCurve", MinMaxCurveData},
    {"VelocityModuleInWorldSpace", Check},
    {"ClampVelocityModuleEnabled", SeparatorCheck},
    {"ClampVelocityModuleXCurve", MinMaxCurveData},
    {"ClampVelocityModuleYCurve", MinMaxCurveData},
    {"ClampVelocityModuleZCurve", MinMaxCurveData},
    {"ClampVelocityModuleMagnitude", MinMaxCurveData},
    {"ClampVelocityModuleDrag", MinMaxCurveData},
    {"ClampVelocityModuleInWorldSpace", Check},
    {"ClampVelocityModuleSeparateAxis", Check},
    {"ClampVelocityModuleMultiplyDragByParticleSize", Check},
    {"ClampVelocityModuleMultiplyDragByParticleVelocity", Check},
    {"ClampVelocityModuleDampen", Float},
    {"ForceModuleEnabled", SeparatorCheck},
    {"ForceModuleXCurve", MinMaxCurveData},
    {"ForceModuleYCurve", MinMaxCurveData},
    {"ForceModuleZCurve", MinMaxCurveData},
    {"ForceModuleInWorldSpace", Check},
    {"ForceModuleRandomizePerFrame", Check},
    {"ColorModuleEnabled", SeparatorCheck},
    {"ColorModuleGradient", MinMaxGradientData},
    {"ColorBySpeedModuleEnabled", SeparatorCheck},
    {"ColorBySpeedModuleGradient", MinMaxGradientData},
    {"ColorBySpeedModuleRange", FloatXY},
    {"SizeModuleEnabled", SeparatorCheck},
    {"SizeModuleCurve", MinMaxCurveData},
    {"SizeBySpeedModuleEnabled", SeparatorCheck},
    {"SizeBySpeedModuleCurve", MinMaxCurveData},
    {"SizeBySpeedModuleRange", FloatXY},
    {"RotationModuleEnabled", SeparatorCheck},
    {"RotationModuleRate", MinMaxCurveData},
    {"RotationBySpeedModuleEnabled", SeparatorCheck},
    {"RotationBySpeedModuleCurve", MinMaxCurveData},
    {"RotationBySpeedModuleRange", FloatXY},
    {"ExternalForcesModuleEnabled", SeparatorCheck},
    {"ExternalForcesModuleMultiplier", Float},
    {"SubEmitterModuleEnabled", SeparatorCheck},
    {"SubEmitterModuleSubEmitterType", IntegerLabeled},
    {"SubEmitterModuleInheritColor", Check},
    {"SubEmitterModuleInheritSize", Check},
    {"SubEmitterModuleInheritRotation", Check},
    {"SubEmitterModuleInheritLifetime", Check},
    {"SubEmitterModuleInheritDuration", Check},
    {"UVModuleEnabled", SeparatorCheck},
    {"UVModuleCurve", MinMaxCurveData},
    {"UVModuleTilesX", Integer},
    {"UVModuleTilesY", Integer},
    {"UVModuleAnimationType", IntegerLabeled},
    {"UVModuleRowIndex", Integer},
    {"UVModuleCycles", Float},
    {"UVModuleRandomRow", Check},
    {"UVModuleMode", IntegerLabeled},
    {"UVModuleFrameNamePrefix", String},
    {"UVModuleFrameStartIndex", Integer},
    {"UVModuleFrameEndIndex", Integer},
    {"UVModuleFrameCount", Integer},
    {"RendererOrthographic", Check},
    {"RendererScale", Float},
    {"RendererRenderMode", IntegerLabeled},
    {"RendererSortMode", IntegerLabeled},
    {"RendererMaxParticleSize", Float},
    {"RendererCameraVelocityScale", Float},
    {"RendererVelocityScale", Float},
    {"RendererLengthScale", Float},
    {"RendererSortingFudge", Float},
    {"RendererNormalDirection", Float},
    {"useMaterialFile", SeparatorCheck},
    {"MaterialFile", MaterialFile},
};

// Of these only frame is in kTracks, so a timeline can change what the skeleton shows but not the
// files it comes from.
inline constexpr SceneProperty kSkeleton[] = {{"dataFile", SpineSkel}, {"atlasFile", SpineAtlas}, {"frame", SkelFrame}};
// Likewise, bakeAnimation can be animated, while texture and bakeDataFile cannot.
inline constexpr SceneProperty kBakeNode[] = {
    {"texture", SpriteFrame},
    {"bakeDataFile", BakeDataFile},
    {"bakeAnimation", BakeAnimation},
};

// Reaches the check box, the slider and the edit box through the abstract UIWidget, after kNode
// and before their own lists.
inline constexpr SceneProperty kWidget[] = {{"bright", IntegerLabeled}};
// Widgets do not derive from QxControl, so isSelected is a separate name from the selected of
// kControl.
inline constexpr SceneProperty kCheckBox[] = {
    {"backgrounds", FrameSet},
    {"frontCross", FrameSet},
    {"isSelected", Check},
    {"clickEvent", Callbacks},
};
inline constexpr SceneProperty kSlider[] = {
    {"bar", FrameSet},
    {"ball", FrameSet},
    {"percent", Percent},
    {"valueEvent", Callbacks},
};
// fontName has to stay ahead of fontSize, as in kLabelTTF. The four insets have the names and
// kinds of those in kScale9Sprite, but no common base, so both lists spell them out.
inline constexpr SceneProperty kEditBox[] = {
    {"placeHolder", String},       {"text", String},
    {"inputMode", IntegerLabeled}, {"fontName", FontTTF},
    {"fontSize", FloatScale},      {"fontColor", Color4},
    {"password", Check},           {"background", FrameSet},
    {"maxLength", Integer},        {"insetLeft", Float},
    {"insetTop", Float},           {"insetRight", Float},
    {"insetBottom", Float},        {"textChangedEvent", Callbacks},
    {"returnEvent", Callbacks},
};

// What timelines can animate, and how they store it.
inline constexpr SceneProperty kTracks[] = {
    {"position", Position},    {"scale", ScaleLock},
    {"rotation", Degrees},     {"rotationX", Degrees},
    {"rotationY", Degrees},    {"skew", FloatXY},
    {"opacity", Byte},         {"color", Color3},
    {"visible", Check},        {"enabled", Check},
    {"useMaterial", Check},    {"displayFrame", SpriteFrame},
    {"string", Text},          {"frameIndex", Byte},
    {"animation", Animation},   // a sequence of the file that a "ZYRFile" node stands for
    {"frame", SkelFrame},      {"bakeAnimation", BakeAnimation},
    {"posVar", Point},         {"gravity", Point},
    {"speed", FloatVar},       {"life", FloatVar},
    {"startSize", FloatVar},   {"endSize", FloatVar},
    {"startSpin", FloatVar},   {"endSpin", FloatVar},
    {"angle", FloatVar},       {"tangentialAccel", FloatVar},
    {"radialAccel", FloatVar}, {"startRadius", FloatVar},
    {"endRadius", FloatVar},   {"rotatePerSecond", FloatVar},
};

}   // namespace scene

// Names have to be unique, because the search returns the first match and a second entry would
// stay hidden. A base needs an entry of its own: if its name is misspelt, the chain ends there and
// the inherited properties are missing without any message. Bases must not form a circle, or the
// walks through them would not end. The order of the entries does not matter to the search.
inline constexpr SceneClass kSceneClasses[] = {
    {"QxNode", "", scene::kNode},
    {"ZYRFile", "QxNode", scene::kFile},
    {"QxLayer", "QxNode", scene::kLayer},
    {"QxLayerColor", "QxLayer", scene::kLayerColor},
    {"QxLayerGradient", "QxLayer", scene::kLayerGradient},
    {"QxMenu", "QxLayer", {}},
    {"QxBlockTouchLayer", "QxLayer", {}},
    {"QxSprite", "QxNode", scene::kSprite},
    {"ZGFrameActionSprite", "QxSprite", scene::kFrameActionSprite},
    {"TiledPolygonSprite", "QxSprite", scene::kTiledPolygonSprite},
    {"QxScale9Sprite", "QxNode", scene::kScale9Sprite},
    {"QxProgressTimer", "QxNode", scene::kProgressTimer},
    {"QxLabelTTF", "QxNode", scene::kLabelTTF},
    {"QxLabelBMFont", "QxNode", scene::kLabelBMFont},
    {"QxMenuItemImage", "QxNode", scene::kMenuItemImage},
    {"QxControl", "QxNode", scene::kControl, SceneClass::Abstract},
    {"QxControlButton", "QxControl", scene::kControlButton},
    {"ZYRNodeButton", "QxControl", scene::kNodeButton},
    {"QxScrollView", "QxNode", scene::kScrollView},
    {"QxTableView", "QxScrollView", scene::kTableView},
    {"QuadParticles", "QxNode", scene::kQuadParticles, SceneClass::Abstract},
    {"QxParticleSystemQuad", "QuadParticles", scene::kParticleSystemQuad},
    {"QPLParticleSystem", "QuadParticles", scene::kScriptParticles},
    {"ZParticleSystem", "QxNode", scene::kModuleParticles, SceneClass::KeepsOrder},
    {"SkeletonAnimation", "QxNode", scene::kSkeleton},
    {"ZyrBakeNode", "QxNode", scene::kBakeNode},
    {"UIWidget", "QxNode", scene::kWidget, SceneClass::Abstract},
    {"UICheckBox", "UIWidget", scene::kCheckBox},
    {"UISlider", "UIWidget", scene::kSlider},
    {"UIEditBox", "UIWidget", scene::kEditBox},

    // The game's own screens, all of them layers.
    {"TarnixLayer", "QxLayer", {}},
    {"TarnixBtn", "QxLayer", {}},
    {"TarnixLoader", "QxLayer", {}},
    {"MergeGameWinLayer", "QxLayer", {}},
    {"CorvaneGameOverIconAdLayer", "QxLayer", {}},
    {"SpeechBubbleWordsDialog", "QxLayer", {}},
    {"SpeechBubbleEmojiDialog", "QxLayer", {}},
    {"SpeechBubbleEmojiImagine", "QxLayer", {}},
    {"CellGoal", "QxLayer", {}},
    {"IG_BoostGiftEgg", "QxLayer", {}},
    {"IG_TileMap", "QxLayer", {}},
    {"LyGame", "QxLayer", {}},
    {"LyGameLose", "QxLayer", {}},
    {"LyGameTip", "QxLayer", {}},
    {"LyGameWin", "QxLayer", {}},
    {"LyPopupLevel", "QxLayer", {}},
    {"LySettings", "QxLayer", {}},
    {"MySwitchBtn", "QxLayer", {}},
    {"lyGameContinue", "QxLayer", {}},
};

inline const SceneClass* findSceneClass(std::string_view name) {
    // Compares whole names with their case, one entry after the other. That is enough for a table
    // of this size, but callers that look up the same class often can keep the pointer.
    auto found = std::ranges::find(kSceneClasses, name, &SceneClass::name);
    // Points into the constant table, so it stays valid for the whole run and nobody has to free
    // it.
    return found != std::end(kSceneClasses) ? &*found : nullptr;
}

// What a class makes of a property name: the most derived class that knows it decides. Null when none does.
inline const SceneProperty* findSceneProperty(const SceneClass& type, std::string_view name) {
    // For scale in a QxTableView, kTableView has no such name, kScrollView answers with Float, and
    // the ScaleLock of kNode is not reached. For tag the walk goes on to kNode.
    for (const SceneClass* at = &type; at; at = findSceneClass(at->base)) {
        auto found = std::ranges::find(at->properties, name, &SceneProperty::name);
        // The address of the entry in its static list and not of a copy, so for classes of the
        // table it may be kept.
        if (found != at->properties.end()) return &*found;
    }
    return nullptr;
}

// All properties of a class, those of its base first. A class that reads a name in its own way hides its base's.
inline std::vector<SceneProperty> propertiesOf(const SceneClass& type) {
    std::vector<SceneProperty> all;
    // The call for the base comes first, so the root's entries lead and properties can rely on
    // those inherited before them. LyGame gets 15 from QxNode and 2 from QxLayer and adds none: 17
    // in all.
    if (const SceneClass* base = findSceneClass(type.base)) all = propertiesOf(*base);
    for (const SceneProperty& own : type.properties) {
        // Erasing before adding keeps each name in the list once, with the kind and the place that
        // the derived class gives it. For QxScrollView, the 15 entries of kNode lose contentSize
        // and scale, then its own 6 follow: 19 in all.
        std::erase_if(all, [&](const SceneProperty& other) { return other.name == own.name; });
        all.push_back(own);
    }
    return all;
}

}   // namespace zyream
