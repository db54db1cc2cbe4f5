#pragma once

#include "engine/math/Rect.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
}

namespace robot {

// Something that a player can see now.
struct Thing {
    std::vector<std::string> keys;   // the names by which a script may call it
    std::string text;                // the words that it shows
    engine::Rect box;                // the part that is on the screen, in design units
    bool isButton = false;
    bool isCovered = false;   // by a window that keeps touches from what lies behind it

    engine::Vec2 middle() const { return box.center(); }
    bool hasKey(std::string_view key) const;
};

// Scene files name their nodes, the nodes themselves don't: from now on the names are noted while files are read.
void learnNames();
void forgetEndedNodes();

// Everything on the screen, front-most first.
std::vector<Thing> look();

// Also what has no name and no text, in the order of drawing.
std::vector<engine::Node*> nodesInSight();

// Whether a script's word means this thing: by key, or by a part of its text.
bool means(const std::string& word, const Thing& thing);

}   // namespace robot
