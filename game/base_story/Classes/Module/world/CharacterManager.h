#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <functional>
#include <map>
#include <string>

namespace base_story {

// Directs the people on the map. Whoever gets an event from a story belongs to it until it ends.
class CharacterManager {
public:
    // True when `onDone` will tell of the event's end. False when there is nothing to wait for: the event is a loop,
    // or it or the character is unknown.
    bool triggerCharacterEvent(const CharacterData& data, std::function<void()> onDone);
    // The story is over: all go their own ways again.
    void endPlotSegments();

private:
    int getPlotSegment(const std::string& character);   // 0: the character can't take part

    std::map<std::string, int> _segments;   // by character
};

}   // namespace base_story
