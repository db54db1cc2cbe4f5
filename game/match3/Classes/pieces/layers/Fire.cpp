/*
 * A fire burns down one step per hit, and the hit that brings it to 0 counts for the goal a third
 * of a second later. The piece isn't removed at 0; it just stops taking hits.
 */
#include "game/match3/Classes/pieces/CountingFigure.h"
#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/tables/Sounds.h"

namespace {

// Each hit makes it smaller. It counts when it is out, and its ashes keep their cell for good.
class GameCandyFire : public GameCandy {
public:
    bool canBeatByX() const override { return _data > 0; }

    void playInAni(float delay) override {
        GameCandy::playInAni(delay);
        // A fire that starts at 1 comes in by shrinking from 2, then rests at 1.
        if (_data == 1) burnDownFrom(2);
    }

private:
    void initUI() override {
        _look = {shows::put(shows::figure("s_candy_29", "s_candy_29"), this), "fire_", "_"};
        _look.rest(_data);
    }

    void beatSelf() override {
        if (_data <= 0) return;
        // The animation gets the strength before the hit, while the later rest reads the one after
        // it.
        burnDownFrom(_data--);
        shows::sound(AUDIO_CANDY_29_LIST[0]);
        holdCellFor(0.25f);
        if (_data == 0) workLater(this, "GameCandyFire_checkCol", 1 / 3.f, [this] { countGoal(true); });
    }

    void burnDownFrom(int strength) {
        // A second hit may come while the last one is still shown; its old timer would cut the new
        // animation short.
        cancel("GameCandyFire_0_1_End");
        once("GameCandyFire_0_1_End", _look.countDown(strength), [this](float) { _look.rest(_data); });
    }

    CountingFigure _look;
};

}   // namespace

GameCandy* make::fire() {
    return engine::createRef<GameCandyFire>();
}
