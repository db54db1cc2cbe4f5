#pragma once

#include "engine/nodes/Node.h"
#include "game/match3/Classes/M3Types.h"

#include <string>

// The sparks, smoke and ribbons of the board. Each system lies at its parent's origin and leaves when it has run out.
// A file that can't be read gives null, and the sets go without it.
struct ParticleTool {
    static engine::Node* getSingleCustomParticle(const std::string& file, const std::string& image);
    // With the pictures PREFIX0.png, PREFIX1.png and so on.
    static engine::Node* getMultiCustomParticle(const std::string& file, const std::string& prefix, int count);

    static void playHVParticle(engine::Node* first, engine::Node* second, CANDY_COLOR color);   // the ends of a line
    static void playBigHVParticle(engine::Node* node, CANDY_COLOR color);
    static void playBonusTimeParticle(engine::Node* left, engine::Node* right);
    static void playCandyXParticle(engine::Node* node);
};
