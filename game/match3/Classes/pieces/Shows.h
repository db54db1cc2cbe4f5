#pragma once

#include "game/match3/Classes/M3Types.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"
#include "game/zyr_utils/Tarnix/TarnixSpine.h"

#include <string>
#include <vector>

// What pieces and effects let the player see and hear.
//
// The rules never depend on it: a missing file gives an empty scene or figure, which plays nothing and lasts 0 seconds,
// and without a level screen nothing is shown. Files are named without their endings.
namespace shows {

using Scene = zyrutils::TarnixLayer;
using Figure = zyrutils::TarnixSpine;

// From the bottom up. All have the board's size and place.
enum class Layer { marks, candy, efxDown, efxDownOne, efx, efxUpOne, flights };
// Within Layer::efx.
enum Depth { kHits = 5, kSwaps, kKills = 8, kShines = 10, kMissiles, kRainbows, kGifts };
constexpr int kAbovePieces = 900;   // within Layer::candy

engine::Node* layer(Layer which);   // null without a level screen

// Autoreleased, never null. The first goes back to the level's pool when it leaves: its user starts a timeline, and
// changes nothing in it that the next one wouldn't expect.
Scene* scene(const std::string& file);
Scene* ownScene(const std::string& file);
Scene* memberScene(Scene* scene, const std::string& member);
Figure* figure(const std::string& skeleton, const std::string& atlas, float scale = 1);

// A name of parts: named("Candy_Init_", 3, "_", 1).
template <class... Parts> std::string named(const Parts&... parts) {
    std::string name;
    const auto append = [&](const auto& part) {
        if constexpr (std::is_convertible_v<decltype(part), std::string_view>)
            name += part;
        else
            name += std::to_string(int(part));
    };
    (append(parts), ...);
    return name;
}

template <class Shown> Shown* put(Shown* node, engine::Node* parent, engine::Vec2 point = {}, int z = 0) {
    if (!node) return nullptr;
    node->setPosition(point);
    if (parent) parent->add(node, z);
    return node;
}
template <class Shown> Shown* put(Shown* node, Layer where, engine::Vec2 point, int z = 0) {
    return put(node, layer(where), point, z);
}
// A plain node to move, scale and fade in the place of what it carries, which a timeline would put back.
engine::Node* carrier(engine::Node* carried);

void leaveAfter(engine::Node* node, float seconds);
Scene* playOnce(Scene* scene, const std::string& timeline);                         // and leave
void playAt(LogicPos cell, const std::string& file, const std::string& timeline);   // once, among the hits
void idleAtRandom(Scene* scene);                                                    // "1", "2" or "3", without end

// For each stem the particles "STEM.json" with the picture "STEM.png".
void burst(engine::Node* parent, engine::Vec2 point, const std::vector<std::string>& stems);
void burst(engine::Vec2 point, const std::vector<std::string>& stems);   // among the effects
engine::Node* streak(const std::string& image);   // a ribbon of light behind what moves it; never null

void fadeIn(engine::Node* node, float delay, float seconds = 0.5f);
void fadeOut(engine::Node* node, float delay);
void shake(SHAKE_TYPE kind);
void sound(const std::string& event, int quietMilliseconds = 100);

}   // namespace shows
