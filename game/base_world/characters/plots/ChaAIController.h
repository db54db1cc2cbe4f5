#pragma once

#include "game/base_world/characters/plots/PlotInfo.h"

namespace bworld {

class Character;

enum class AI_MODE { wander = 0, stayInPlace = 1 };

// A person's own life between stories: mostly they wait, now and then they look round, tidy their clothes or stroll a
// few cells. It only sends them steps, as a story would.
class ChaAIController {
public:
    explicit ChaAIController(Character& character) : _character(character) {}

    void start(AI_MODE mode);   // a second start only changes the mode
    void detachFromAI();        // a step under way is the last

private:
    enum class Status { justStarted, walked, acted };

    void mainLoop();
    void doSomeAction();
    void moveAround(int triesLeft);
    void wait();
    void send(const stPotInfo& step);

    Character& _character;   // our owner
    Status _status = Status::justStarted;
    AI_MODE _mode = AI_MODE::wander;
    bool _started = false;
    int _run = 0;   // counts the detachings
};

}   // namespace bworld
