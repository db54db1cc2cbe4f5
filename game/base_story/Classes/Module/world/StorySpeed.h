#pragma once

#include <optional>

namespace base_story {

// A story may hurry or slow down the whole game. What it has set lasts beyond its end, unless it is broken off before
// it could set it back.
class StorySpeed {
public:
    void set(float speed);   // 0 or less changes nothing

    // One of them at the story's end.
    void keep() { _change.reset(); }
    void takeBack();

private:
    struct Change {
        float from, to;
    };
    std::optional<Change> _change;
};

}   // namespace base_story
