#pragma once

#include "engine/math/Color.h"
#include "engine/text/Label.h"

#include <string>

// What test ads have in common. They are drawn by code, for a screen of this size: an ad brings no pictures of the
// game's.
namespace javaside::adlook {

inline constexpr engine::Size kScreen(680, 1200);
inline constexpr engine::Color3 kCream{0xFF, 0xF3, 0xDC}, kInk{0x5B, 0x3A, 0x29}, kPlum{0x9A, 0x5F, 0xB5};
inline constexpr engine::Color3 kSand{0xF0, 0xD9, 0xB0}, kCoral{0xFF, 0x8A, 0x66};

inline engine::Label* addText(engine::Node* parent, const std::string& text, float size, engine::Vec2 place,
                              engine::Color3 color = kInk) {
    auto* label = engine::Label::create(text, "Quicksand-Bold.ttf", size);
    label->setColor(color);
    label->setPosition(place);
    parent->add(label);
    return label;
}

}   // namespace javaside::adlook
