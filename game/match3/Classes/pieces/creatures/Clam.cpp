#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/LevelChores.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/Shows.h"
#include "game/match3/Classes/tables/Sounds.h"

namespace {

// A pearl that falls like a candy and is collected by a hit. One in a shell can be had only after every second move,
// when the shell is open.
class GameCandy16 : public GameCandy {
public:
    bool helps(WIN_CANDY goal) const override { return canBeHad() && GameCandy::helps(goal); }

    void candyRun() {
        if (!hasBox()) return;
        _isOpen = !_isOpen;
        _look->playAnim(_isOpen ? "c_o" : "o_c");
        shows::sound(AUDIO_CANDY_16_LIST[_isOpen ? 1 : 2]);
    }

private:
    bool hasBox() const { return _data & 1; }
    bool canBeHad() const { return !hasBox() || _isOpen; }

    void initUI() override {
        _isOpen = _data > 1;
        _look = shows::put(shows::ownScene(hasBox() ? "Candy_Init_16_1" : "Candy_Init_16"), this);
        if (hasBox()) _look->playAnim(_isOpen ? "open" : "close");
        shows::idleAtRandom(hasBox() ? shows::memberScene(_look, "pearl") : _look);
        LevelMemory::get().clams.admit(_allowance);
    }

    void beatSelf() override {
        if (!canBeHad()) return;
        shows::sound(AUDIO_CANDY_16_LIST[0]);
        if (hasBox()) _look->playAnim("crush");
        die({.hide = !hasBox()});
    }

    shows::Scene* _look = nullptr;   // a child
    bool _isOpen = false;
};

}   // namespace

GameCandy* make::clam() {
    return engine::createRef<GameCandy16>();
}

void toggleClams() {
    for (GameCandy16* clam : cells::pieces<GameCandy16>()) clam->candyRun();
}
