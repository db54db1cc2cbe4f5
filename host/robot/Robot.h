#pragma once

#include "engine/math/Vec.h"
#include "host/robot/Script.h"

#include <chrono>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Runner;
}

namespace robot {

// Plays the game by a script, as a patient person would: it looks at the screen, waits until a thing is there, and
// touches it. Each step is one line:
//
//   wait SECONDS
//   tap PLACE         hold PLACE         drag PLACE PLACE
//   dismiss KEY       (taps it if it is there now: for windows that come only sometimes)
//   pinch FACTOR      (two fingers round the middle of the screen: 2 doubles their distance)
//   see KEY-or-text   gone KEY-or-text   (waits up to ten seconds for it)
//   type TEXT
//   shot NAME
//   offline   online   away SECONDS      (the network, and a trip to the background; host/Phone teaches them)
//   do FILE [TIMES]   (the steps of another script)
//   restart [OPTIONS] (ends the program, and starts it anew with what it has saved)
//   kill [OPTIONS]    (the same without an orderly end, as when a phone wants its memory back)
//   stock [PERCENT]   (nothing has piled up since the first such line; see Stock.h)
//   task ID           (makes that task of the home the next one, as the debug panel does)
//   sort              (plays a goods-sorting level until it is won; host/sorting teaches it)
//   swap [COUNT]      (plays a match-3 level by its hints, until it ends; host/match3 teaches it)
//   spend             (leaves that level one move)
//   finish            (from wherever the game is to its end, by what the screens offer; host/roaming teaches it)
//   fidget SECONDS SEED [win]   (the same for a while, by a person without any patience; no longer than to a win)
//
// A place is a key, or two numbers: a point in design units, from the lower left corner. The middle of what can be seen
// is touched. Seconds are the game's own, so that a script takes the same way on every machine. A text can be
// named by its key, as in `see $task_sofa`: then the script plays in every language.
//
// It is our end-to-end test driver; the game knows nothing of it.
class Robot {
public:
    using Words = std::vector<std::string>;
    using Seconds = std::chrono::duration<double>;
    // Gets the words after the step's name. Throws a Failure when the game doesn't do what the line says.
    using Step = std::function<void(Robot&, const Words&)>;

    struct Failure {
        std::string reason;
    };

    // Pictures go into the folder `shots`. Made before the game is launched, it knows all nodes by the names that they
    // have in scene files: their script keys and member names.
    Robot(engine::Runner& runner, std::string shots);

    // Adds a step, such as one that knows how to play a whole level.
    void learn(const std::string& name, Step step) { _steps[name] = std::move(step); }

    // Runs at each shot and before each tap, when the screen is at rest. It may throw a Failure.
    void setInspection(std::function<void()> inspect) { _inspect = std::move(inspect); }

    // True when every line went well. The first one that fails ends the play: the line, the reason and what was on the
    // screen instead are printed, and a picture is saved.
    bool play(const Script& script);

    // --- What steps are made of ---
    static constexpr float kFrame = 1 / 60.f;
    void perform(const Words& line);   // another step, with its name first
    void pass(float seconds, float frame = kFrame);
    // For what goes on beside a step, and may end it by throwing. One at a time; an empty function takes it away.
    void afterEachFrame(std::function<void(float seconds)> f) { _afterFrame = std::move(f); }
    engine::Vec2 find(const std::string& key);   // waits until it can be touched and stands still
    void press(engine::Vec2 point, float seconds);
    void drag(engine::Vec2 from, engine::Vec2 to);
    void pinch(float factor);
    void savePicture(const std::string& name);
    Seconds takeLongestFrame();   // in real time, since it was last asked for

private:
    void waitFor(const std::string& word, bool wanted);
    void report(const Line& line, const std::string& reason);

    engine::Runner& _runner;
    std::string _shots;
    std::map<std::string, Step> _steps;
    std::function<void(float)> _afterFrame;
    std::function<void()> _inspect = [] {};
    Seconds _longestFrame{};
};

}   // namespace robot
