#include "samples/compiler/PropertyValue.h"

#include "samples/compiler/media/Palette.h"

#include <charconv>

namespace samples {

using zyream::PropertyKind;

namespace {

enum Unit { kPoints = 0, kPercent = 2, kParentMinus = 3 };
enum Target { kRootNode = 1 };

struct Blending {
    std::string_view name;
    int source, destination;   // OpenGL's factors
};
constexpr Blending kBlendings[] = {{"normal", 1, 771}, {"add", 770, 1}};

constexpr std::string_view kCorners[] = {"BL", "TL", "TR", "BR"};

const Value& item(const Value& list, size_t index) {
    if (index >= list.items().size()) list.fail("the list is too short");
    return list.items()[index];
}

void expectLength(const Value& list, size_t least, size_t most) {
    size_t length = list.items().size();
    if (length < least || length > most)
        list.fail("a list of " + std::to_string(least) + " is wanted here, not of " + std::to_string(length));
}

float number(const Value& source) {
    return float(source.asNumber());
}

int byte(const Value& source) {
    int value = source.asInt();
    if (value < 0 || value > 255) source.fail("a number from 0 to 255 is wanted here");
    return value;
}

struct Length {
    float value;
    int unit;
};

// 30, "50%" of the parent, or (for sizes) "-40", the parent's length minus 40.
Length length(const Value& source, bool isSize) {
    if (source.isNumber()) return {number(source), kPoints};
    const std::string& text = source.asText();
    float value = 0;
    const char* end = text.data() + text.size();
    auto [rest, error] = std::from_chars(text.data(), end, value);
    if (error == std::errc()) {
        if (std::string_view(rest, end) == "%") return {value, kPercent};
        if (isSize && rest == end && value < 0) return {-value, kParentMinus};
    }
    source.fail("\"" + text + "\" is no length");
}

template <class Vector> void setVector(Vector& vector, const Value& source) {
    expectLength(source, 2, 2);
    vector.set_x(number(item(source, 0)));
    vector.set_y(number(item(source, 1)));
}

void setPosition(ZyreamInfo::Position& position, const Value& source) {
    expectLength(source, 2, 3);
    Length x = length(item(source, 0), false), y = length(item(source, 1), false);
    position.set_x(x.value);
    position.set_xunit(x.unit);
    position.set_y(y.value);
    position.set_yunit(y.unit);
    if (source.items().size() == 2) return;
    const Value& corner = item(source, 2);
    auto found = std::ranges::find(kCorners, corner.asText());
    if (found == std::end(kCorners))
        corner.fail("\"" + corner.asText() + "\" is no corner; there are BL, TL, TR and BR");
    position.set_referencecorner(int(found - kCorners));
}

void setSize(ZyreamInfo::Size& size, const Value& source) {
    expectLength(source, 2, 2);
    Length width = length(item(source, 0), true), height = length(item(source, 1), true);
    size.set_width(width.value);
    size.set_widthunit(width.unit);
    size.set_height(height.value);
    size.set_heightunit(height.unit);
}

template <class Message> void setColor(Message& message, Color color) {
    message.set_r(color.r);
    message.set_g(color.g);
    message.set_b(color.b);
}

void setColorWithVariance(ZyreamInfo::Color4FVar& message, const Value& source) {
    expectLength(source, 2, 2);
    Color mean = readColor(item(source, 0)), variance = readColor(item(source, 1));
    message.set_r(mean.r / 255.f);
    message.set_g(mean.g / 255.f);
    message.set_b(mean.b / 255.f);
    message.set_a(mean.a / 255.f);
    message.set_varr(variance.r / 255.f);
    message.set_varg(variance.g / 255.f);
    message.set_varb(variance.b / 255.f);
    message.set_vara(variance.a / 255.f);
}

void setBlending(ZyreamInfo::Blendmode& mode, const Value& source) {
    auto found = std::ranges::find(kBlendings, source.asText(), &Blending::name);
    if (found == std::end(kBlendings))
        source.fail("\"" + source.asText() + "\" is no way to blend; there are normal and add");
    mode.set_src(found->source);
    mode.set_dst(found->destination);
}

// A number, or keys [[time, value], …] with straight lines between them.
void setCurve(ZyreamInfo::MinMaxCurveData& curve, const Value& source) {
    if (source.isNumber()) {
        curve.set_scalar(number(source));
        return;
    }
    enum { kCurve = 1 };
    curve.set_scalar(1);
    curve.set_minmaxstate(kCurve);
    ZyreamInfo::KeyframeData* last = nullptr;
    for (const Value& pair : source.items()) {
        expectLength(pair, 2, 2);
        ZyreamInfo::KeyframeData* key = curve.mutable_maxcurve()->add_keys();
        key->set_time(number(item(pair, 0)));
        key->set_value(number(item(pair, 1)));
        if (last) {
            if (key->time() <= last->time()) pair.fail("the keys of a curve want ascending times");
            float slope = (key->value() - last->value()) / (key->time() - last->time());
            last->set_outslope(slope);
            key->set_inslope(slope);
        }
        last = key;
    }
}

void setBurst(ZyreamInfo::EmissionData& emission, const Value& source) {
    expectLength(source, 2, 2);
    ZyreamInfo::BurstData* burst = emission.add_bursts();
    burst->set_time(number(item(source, 0)));
    burst->set_count(uint32_t(std::max(item(source, 1).asInt(), 0)));
}

}   // namespace

int TextCache::index(const std::string& text) {
    auto [entry, isNew] = _indexes.try_emplace(text, int(_texts.size()));
    if (isNew) _texts.push_back(text);
    return entry->second;
}

ZyreamInfo::Value PropertyValues::property(PropertyKind kind, const Value& source) {
    ZyreamInfo::Value value;
    switch (kind) {
    case PropertyKind::Position: setPosition(*value.mutable_position(), source); break;
    case PropertyKind::Size: setSize(*value.mutable_size(), source); break;
    case PropertyKind::Point:
    case PropertyKind::PointLock:
    case PropertyKind::ScaleLock:
    case PropertyKind::FloatVar:
    case PropertyKind::FloatXY: setVector(*value.mutable_vec2(), source); break;
    case PropertyKind::FloatXYZ:
        expectLength(source, 3, 3);
        value.mutable_vec3()->set_x(number(item(source, 0)));
        value.mutable_vec3()->set_y(number(item(source, 1)));
        value.mutable_vec3()->set_z(number(item(source, 2)));
        break;
    case PropertyKind::Degrees:
    case PropertyKind::Float:
    case PropertyKind::FloatScale: value.set_floatvalue(number(source)); break;
    case PropertyKind::Integer:
    case PropertyKind::IntegerLabeled:
    case PropertyKind::Animation: value.set_intvalue(source.asInt()); break;
    case PropertyKind::Percent: value.mutable_percent()->set_value(source.asInt()); break;
    case PropertyKind::Byte: value.set_intvalue(byte(source)); break;
    case PropertyKind::Check:
    case PropertyKind::SeparatorCheck: value.set_boolvalue(source.asBool()); break;
    case PropertyKind::Text:
    case PropertyKind::String: value.set_intvalue(_texts.index(source.asText())); break;
    case PropertyKind::SpriteFrame: setFrame(*value.mutable_spriteframe(), source); break;
    case PropertyKind::FrameSet:
        value.mutable_frameset();
        for (const Value& frame : source.items()) setFrame(*value.mutable_frameset()->add_frames(), frame);
        break;
    case PropertyKind::Texture:
    case PropertyKind::FntFile:
    case PropertyKind::FontTTF:
    case PropertyKind::SpineSkel:
    case PropertyKind::SpineAtlas:
    case PropertyKind::PbVertsFile:
    case PropertyKind::MaterialFile:
    case PropertyKind::BakeDataFile: value.set_intvalue(_texts.index(_names.file(source))); break;
    case PropertyKind::ZYRFile:
    case PropertyKind::TableviewZyrFile: value.set_intvalue(scene(source)); break;
    case PropertyKind::Color3: setColor(*value.mutable_color3(), readColor(source)); break;
    case PropertyKind::Color4:
        setColor(*value.mutable_color4(), readColor(source));
        value.mutable_color4()->set_a(readColor(source).a);
        break;
    case PropertyKind::Color4FVar: setColorWithVariance(*value.mutable_color4fvar(), source); break;
    case PropertyKind::Flip:
        expectLength(source, 2, 2);
        value.mutable_flip()->set_flipx(item(source, 0).asBool());
        value.mutable_flip()->set_flipy(item(source, 1).asBool());
        break;
    case PropertyKind::BlendFunc: setBlending(*value.mutable_mode(), source); break;
    case PropertyKind::Block:
        value.mutable_block()->set_selectorname(_texts.index(source.asText()));
        value.mutable_block()->set_target(kRootNode);
        break;
    case PropertyKind::BlockControl:
        value.mutable_block_control()->set_selectorname(_texts.index(source.asText()));
        value.mutable_block_control()->set_target(kRootNode);
        value.mutable_block_control()->set_controlevents(_controlEvents);
        break;
    case PropertyKind::Callbacks:
        value.mutable_callbacks()->set_callbackname(_texts.index(source.asText()));
        value.mutable_callbacks()->set_target(kRootNode);
        break;
    case PropertyKind::Localization:
        if (!_names.texts.contains(source.asText())) source.fail("there is no text \"" + source.asText() + "\"");
        value.mutable_localization()->set_localized(true);
        value.mutable_localization()->set_key(source.asText());
        break;
    case PropertyKind::SkelFrame:
        expectLength(source, 3, 3);
        value.mutable_skelframe()->set_animation(_texts.index(item(source, 0).asText()));
        value.mutable_skelframe()->set_progress(number(item(source, 1)));
        value.mutable_skelframe()->set_loop(item(source, 2).asBool());
        break;
    case PropertyKind::BakeAnimation:
        expectLength(source, 3, 3);
        value.mutable_bakeanimation()->set_animationname(item(source, 0).asText());
        value.mutable_bakeanimation()->set_starttime(number(item(source, 1)));
        value.mutable_bakeanimation()->set_loop(item(source, 2).asBool());
        break;
    case PropertyKind::MaterialBall:
        expectLength(source, 2, 2);
        value.mutable_materialball()->set_materialballpath(_names.file(item(source, 0)));
        for (const auto& [name, parameter] : item(source, 1).members())
            (*value.mutable_materialball()->mutable_params())[name] = number(parameter);
        break;
    case PropertyKind::MinMaxGradientData: {
        ZyreamInfo::Color4& constant = *value.mutable_minmaxgradientdata()->mutable_maxcolor();
        setColor(constant, readColor(source));
        constant.set_a(readColor(source).a);
        break;
    }
    case PropertyKind::MinMaxCurveData: setCurve(*value.mutable_minmaxcurvedata(), source); break;
    case PropertyKind::EmissionData: setBurst(*value.mutable_emissiondata(), source); break;
    }
    return value;
}

ZyreamInfo::Value PropertyValues::keyframe(PropertyKind kind, const Value& source, const Value* rest) {
    if (kind != PropertyKind::Position) return property(kind, source);

    // The reader takes units and corner from the node; a key may repeat the unit, but not change it.
    expectLength(source, 2, 2);
    ZyreamInfo::Value value;
    float axes[2];
    for (size_t i = 0; i < 2; ++i) {
        Length key = length(item(source, i), false);
        int unit = rest ? length(item(*rest, i), false).unit : kPoints;
        if (!item(source, i).isNumber() && key.unit != unit) source.fail("the node's own position isn't in percent");
        axes[i] = key.value;
    }
    value.mutable_vec2()->set_x(axes[0]);
    value.mutable_vec2()->set_y(axes[1]);
    return value;
}

// An empty name sets no frame.
void PropertyValues::setFrame(ZyreamInfo::SpriteFrame& frame, const Value& source) {
    if (source.asText().empty()) return;
    frame.set_spritesheet(_texts.index(_names.sheetOf(source)));
    frame.set_framename(_texts.index(source.asText()));
}

int PropertyValues::scene(const Value& source) {
    _names.scene(source);
    const std::string& name = source.asText();
    return _texts.index(name.find('.') == std::string::npos ? name + ".zyream" : name);
}

}   // namespace samples
