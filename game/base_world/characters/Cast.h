#pragma once

#include "game/base_world/characters/Character.h"

#include <functional>
#include <map>
#include <vector>

namespace bworld {

// What all people share: who there is, the numbers of their segments, and the reports of steps that they have left
// undone.
class Cast {
public:
    Cast();
    ~Cast();

    std::map<std::string, engine::RefPtr<Character>> characters;
    int nextSegment = 1;

    // In the next frame, when the story that hears it can't find the person half gone; at the game's end never.
    void reportLater(std::function<void()> report);

private:
    std::vector<std::function<void()>> _reports;
};

}   // namespace bworld
