#pragma once

#include "engine/base/RefPtr.h"
#include "game/base_world/characters/plots/PlotInfo.h"

#include <deque>
#include <vector>

namespace bworld {

class Character;

// Plays a list of steps on one person, each when the one before is done, in a segment of its own. The rest of the list
// is dropped when somebody else opens a segment. It keeps itself as long as it has steps under way.
class CharacterHelper : public engine::Ref {
public:
    static CharacterHelper* create(Character* character);
    bool init(Character* character);

    // Without `done` nobody waits for the last step, which may loop: the segment closes when that one begins.
    void doPlots(const std::vector<stPotInfo>& steps, PlotDone done);

private:
    void doNextPlot(int segment, int stepNumber);

    engine::WeakPtr<Character> _character;
    int _segment = 0;
    std::deque<stPotInfo> _queue;
    PlotDone _done;
};

}   // namespace bworld
