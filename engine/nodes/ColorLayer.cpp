#include "engine/nodes/Layer.h"

#include "engine/render/Renderer.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

uint8_t mix(uint8_t from, uint8_t to, float part) {
    return uint8_t(std::lround(from + (to - from) * part));
}

}   // namespace

// --- ColorLayer ---

ColorLayer* ColorLayer::create(Color4 color) {
    return createRef<ColorLayer>(color);
}

ColorLayer* ColorLayer::create(Color4 color, Size size) {
    ColorLayer* layer = create(color);
    if (layer) layer->setContentSize(size);
    return layer;
}

bool ColorLayer::init(Color4 color) {
    if (!Layer::init()) return false;
    setColor(color.rgb());
    setOpacity(color.a);
    return true;
}

void ColorLayer::cornerColors(Color4 (&colors)[4]) const {
    std::fill(std::begin(colors), std::end(colors), Color4(getDisplayedColor(), getDisplayedOpacity()));
}

void ColorLayer::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    const Size size = getContentSize();
    if (getDisplayedOpacity() == 0 || !renderer.canSee(transform, Rect(Vec2(), size))) return;
    Color4 colors[4];
    cornerColors(colors);
    if (_blend == BlendFunc::premultiplied())
        for (Color4& color : colors) color = premultiplied(color);
    const Quad quad = {{{0, size.height, 0}, colors[0], {}},
                       {{0, 0, 0}, colors[1], {}},
                       {{size.width, size.height, 0}, colors[2], {}},
                       {{size.width, 0, 0}, colors[3], {}}};
    // What is opaque covers the rest: no need to read and mix all of its pixels.
    const bool covers = !getProgramState() &&
                        (_blend == BlendFunc::straight() || _blend == BlendFunc::premultiplied()) &&
                        std::ranges::all_of(colors, [](Color4 color) { return color.a == 255; });
    DrawQuads command;
    command.set(getGlobalZ(), nullptr, getProgramState(), covers ? BlendFunc::disabled() : _blend, &quad, 1, transform,
                flags);
    renderer.add(&command);
}

// --- GradientLayer ---

GradientLayer* GradientLayer::create(Color4 start, Color4 end, Vec2 direction) {
    auto* layer = createRef<GradientLayer>();
    if (!layer) return nullptr;
    layer->_start = start;
    layer->_end = end;
    layer->_direction = direction;
    return layer;
}

void GradientLayer::cornerColors(Color4 (&colors)[4]) const {
    const Vec2 way = _direction.normalized();
    const float reach = std::fabs(way.x) + std::fabs(way.y);
    const Color3 tint = getDisplayedColor();
    const uint8_t opacity = getDisplayedOpacity();
    constexpr Vec2 kCorners[4] = {{-1, 1}, {-1, -1}, {1, 1}, {1, -1}};
    for (int i = 0; i < 4; ++i) {
        // The corner that the direction comes from shows the start colour, the opposite one the end colour.
        const float part = reach > 0 ? (kCorners[i].dot(way) / reach + 1) / 2 : 0;
        colors[i] = {
            uint8_t(mix(_start.r, _end.r, part) * tint.r / 255), uint8_t(mix(_start.g, _end.g, part) * tint.g / 255),
            uint8_t(mix(_start.b, _end.b, part) * tint.b / 255), uint8_t(mix(_start.a, _end.a, part) * opacity / 255)};
    }
}

}   // namespace engine
