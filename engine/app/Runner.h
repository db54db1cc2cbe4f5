#pragma once

#include "engine/events/Events.h"
#include "engine/math/Vec.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Application;
class Image;

struct StartOptions {
    bool window = false;              // a real window; else the same drawing without one
    bool graphics = true;             // false: no GL at all, for logic that needs no picture
    int width = 680, height = 1200;   // in pixels
    std::string title = "Plumvale";
    std::string assets;   // folder of the packaged files
    std::string saves;    // the writable folder
    std::string language = "en-US";
    std::vector<std::string> fonts;   // files, tried in order for characters that a font lacks; empty: the system's
    bool sound = false;
    bool virtualClock = true;       // time moves only by the steps
    bool waitForWork = true;        // virtual clock: completions always come in the next frame
    bool paintWhenAsked = false;    // without a window: only picture() colours pixels in, all else in a frame goes on
    std::optional<uint32_t> seed;   // repeats all chance
};

// Owns the whole engine: makes the services, runs the frames, and ends everything in the right order. One at a time;
// a new one in the same process works.
//
// A frame: time, scene changes, input, handed-over calls, actions, updates, timers, drawing, releases, settings.
class Runner {
public:
    explicit Runner(const StartOptions& options = {});
    ~Runner();
    static Runner* current();

    // Takes the game over and launches it. False when it says so.
    bool launch(std::unique_ptr<Application> application);

    // The main loop with the real clock, until the stage ends or the window closes.
    void loop();

    // --- For tests and for runs without a window ---
    void step(float seconds = 1 / 60.f);
    void run(float seconds);                                        // in sixtieths
    bool runUntil(const std::function<bool()>& f, float seconds);   // at real speed; false: time is up

    // Input arrives in the next frame, in this order. Places are world points.
    void touchDown(int id, Vec2 point);
    void touchMove(int id, Vec2 point);
    void touchUp(int id, Vec2 point);
    void touchCancel(int id);
    void tap(Vec2 point);   // down, a frame, up, a frame
    void type(const std::string& text);
    void press(Key key);

    // While in the background no frame runs; time goes on.
    void enterBackground();
    void enterForeground();

    // What the window shows, top row first. Autoreleased.
    Image* picture();

    struct Counts {
        int nodes, timers, actions, listeners, textures, drawCalls;
        bool operator==(const Counts&) const = default;
    };
    Counts counts() const;

    const StartOptions& options() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}   // namespace engine
