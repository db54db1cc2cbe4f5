#pragma once

#include "engine/actions/Action.h"
#include "engine/nodes/Node.h"

#include <array>

namespace engine {
class Sprite;
}

// A wavering beam of light between two points of its own space. It is two stretched pictures that add up, drawn by the
// program "laser"; their colour tells it the beam's length and which of the two it draws.
class QuorlLaser : public engine::Node {
public:
    // For a beam to run: its end moves there.
    static engine::FiniteAction* reachTo(float seconds, engine::Vec2 end);

    bool init() override;
    void setStart(engine::Vec2 start);
    void setEnd(engine::Vec2 end);
    engine::Vec2 getEnd() const { return _end; }
    void startFadeOut() { _isFading = true; }   // within four frames; it stays, unseen

    void update(float seconds) override;

private:
    void updateStartAndEnd();

    std::array<engine::Sprite*, 2> _halves{};   // children
    engine::Vec2 _start, _end;
    float _time = 0, _fade = 1;
    bool _isFading = false;
};
