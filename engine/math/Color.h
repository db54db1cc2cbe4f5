#pragma once

#include <cstdint>

namespace engine {

struct Color3 {
    uint8_t r = 255, g = 255, b = 255;
    constexpr bool operator==(const Color3&) const = default;
};

// r, g, b, a in memory, as vertices want it.
struct Color4 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color4() = default;
    constexpr Color4(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    constexpr explicit Color4(Color3 c, uint8_t a = 255) : r(c.r), g(c.g), b(c.b), a(a) {}
    constexpr Color3 rgb() const { return {r, g, b}; }
    constexpr bool operator==(const Color4&) const = default;
};

// Components from 0 to 1; they may go beyond and are clamped when drawn.
struct ColorF {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr ColorF() = default;
    constexpr ColorF(float r, float g, float b, float a = 1) : r(r), g(g), b(b), a(a) {}
    constexpr explicit ColorF(Color4 c) : r(c.r / 255.f), g(c.g / 255.f), b(c.b / 255.f), a(c.a / 255.f) {}
    constexpr Color4 toBytes() const { return {byte(r), byte(g), byte(b), byte(a)}; }
    constexpr bool operator==(const ColorF&) const = default;

private:
    static constexpr uint8_t byte(float v) { return v >= 1 ? 255 : v > 0 ? uint8_t(v * 255 + 0.5f) : 0; }
};

// Two GL factors: 1 one, 0 zero, 770 source alpha, 771 one minus source alpha.
struct BlendFunc {
    uint32_t src = 1, dst = 771;
    constexpr bool operator==(const BlendFunc&) const = default;

    static constexpr BlendFunc premultiplied() { return {1, 771}; }
    static constexpr BlendFunc straight() { return {770, 771}; }
    static constexpr BlendFunc additive() { return {770, 1}; }
    static constexpr BlendFunc disabled() { return {1, 0}; }
};

}   // namespace engine
