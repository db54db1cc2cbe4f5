#pragma once

#include "engine/math/Vec.h"

#include <array>
#include <cstdint>
#include <random>
#include <string>
#include <vector>

namespace robot {

class Robot;

// Two more fingers that can't keep still, beside the one that follows the script. They rest for a while and then have a
// fit, above all when the screen has just changed: they tap buttons, also twice, two at once and those that have just
// gone; they tap, hold, drag and pinch anywhere, and touch the next thing before the first has answered; they press
// keys, leave the game and switch the network. What comes or goes is often held from its first or last moment on.
//
// The same seed does the same to the same game. It draws nothing from the game's own chance.
class Fidget {
public:
    // No finger comes down on the thing with the key `taboo`. Those with the keys `toys` are held above all.
    Fidget(Robot& robot, uint32_t seed, std::string taboo, std::vector<std::string> toys);
    ~Fidget();   // lifts the fingers
    Fidget(const Fidget&) = delete;
    Fidget& operator=(const Fidget&) = delete;

    void afterFrame();
    void haveFit();
    bool chance(float share);
    float between(float low, float high);

private:
    // A finger's way over the glass.
    struct Stroke {
        engine::Vec2 from, to;
        int frames = 0;   // from down to up
        int delay = 0;    // frames before it comes down
        int age = 0;
    };

    void watchButtons();
    void followWhim();
    void moveFingers();
    bool advance(int id, Stroke& stroke) const;   // true at its end

    // --- Whims ---
    void tapButton();
    void tapButtonTwice();
    void tapTwoButtons();
    void tapAnywhere();
    void holdThing();
    void touchInTurn();
    void dragAnywhere();
    void pinch();
    void pressKey();
    void leaveGame();
    void switchNetwork();

    std::vector<Stroke>& freeFinger();
    bool isTaboo(engine::Vec2 place) const;
    engine::Vec2 anyPlace();
    engine::Vec2 anyButton();
    engine::Vec2 anyThing();   // that is no button
    int below(int count);

    Robot& _robot;
    std::mt19937 _chance;
    std::string _taboo;
    std::vector<std::string> _toys;
    float _temper;                                 // makes fits likelier and wilder
    std::array<std::vector<Stroke>, 2> _fingers;   // what each has still to do
    std::vector<engine::Vec2> _buttons, _buttonsBefore;
    int _frames = 0;
    int _fitFrames = 0;   // that are left
};

}   // namespace robot
