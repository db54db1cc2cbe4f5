#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <array>

namespace engine {
class Label;
class ProgressNode;
}   // namespace engine

// The score of a level. Its label runs after it, and fills the bar with the three stars.
class CtlGameScore : public engine::Singleton<CtlGameScore> {
public:
    void init();
    void exit();

    void addScore(int score);
    void popScoreEfx(int score, engine::Vec2 place, CANDY_COLOR color);   // earned at a place of the board
    int getScore() const { return _score; }
    int getStar() const;   // 1 to 3

private:
    void tick();
    void updateStar();

    int _score = 0, _shown = 0, _step = 0, _starsReached = 0;
    std::array<float, 3> _targets{};
    engine::WeakPtr<engine::Label> _label;
    engine::WeakPtr<engine::ProgressNode> _bar;
};
