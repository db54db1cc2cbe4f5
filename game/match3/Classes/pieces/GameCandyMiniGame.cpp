#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tables/GoalScenes.h"

namespace {

// A thing that a story's mini-game asks for: a torch, a window, a bed. All of them match each other, and nothing else.
class GameCandyMiniGame : public GameCandy {
public:
    WIN_CANDY getGoal() const override {
        const bool isKnown = _data >= 1 && _data <= kGoalTypes - kGoalFirstMiniGame;
        return isKnown ? WIN_CANDY(kGoalFirstMiniGame + _data - 1) : kNoGoal;
    }
    bool helps(WIN_CANDY goal) const override { return goal >= kGoalFirstMiniGame; }

private:
    void initUI() override {
        const std::string& flying = FLY_MATCH_CCBI[getGoal() == kNoGoal ? kGoalFirstMiniGame : getGoal()];
        shows::put(shows::scene(flying.substr(0, flying.rfind("_Fly"))), this)->playAnim("init");
    }
    void beatSelf() override { die({.hide = false}); }
};

}   // namespace

GameCandy* make::miniGameObject() {
    return engine::createRef<GameCandyMiniGame>();
}
