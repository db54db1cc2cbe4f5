#pragma once

#include "engine/actions/Action.h"
#include "game/match3/Classes/pieces/GameCandy.h"

#include <functional>
#include <optional>

// A piece that is freed from a box jumps onto a plain candy somewhere else, and takes its cell.
struct Hop {
    LogicPos from, to;

    // None when there is no plain candy at rest. A filbert, which is to travel down, lands as high as it can, or
    // anywhere down to the row that it starts from.
    static std::optional<Hop> find(const GameCandy& piece, LogicPos from);
    // The same for the piece that `box` keeps until `leap`: at once if there is a way, else as soon as there is one.
    // None only when the board has come to rest without a plain candy. The level waits for it.
    static void whenFree(GameCandy* box, const GameCandy& piece, std::function<void(std::optional<Hop>)> leap);

    float seconds() const { return from.distance(to) * 0.05f + 0.4f; }
    engine::FiniteAction* jump() const;
    // For a piece in the candy layer, which does `meanwhile` on its way. The candy that it lands on just vanishes.
    void start(GameCandy* piece, engine::FiniteAction* meanwhile, std::function<void()> landed) const;
};
