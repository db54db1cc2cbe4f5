#include "game/match3/Classes/pieces/CandyLook.h"
#include "game/match3/Classes/pieces/Cells.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/pieces/creatures/Horse.h"
#include "game/match3/Classes/tables/Sounds.h"

using namespace engine;

namespace {

// A horseshoe on its way to the horse: it rises, then flies ever faster and smaller, with its shadow and a trail.
class HorseshoeFlight : public Node {
public:
    void start(CANDY_COLOR color, Vec2 from);
    void update(float seconds) override;

private:
    static constexpr Vec2 kTrailOffset{0, 10};

    void takeOff();
    void finish();

    shows::Scene *_shoe = nullptr, *_shadow = nullptr;   // children
    RefPtr<Node> _trail;
    WeakPtr<GameCandy23> _horse;
    float _flown = 0;   // seconds
};

void HorseshoeFlight::start(CANDY_COLOR color, Vec2 from) {
    shows::put(this, shows::Layer::flights, from + Vec2(0, 20), 2);
    _trail = shows::put(shows::streak("streak_candy23"), shows::Layer::candy, from + kTrailOffset, shows::kAbovePieces);
    _shadow = shows::put(shows::scene("Candy_Die_24touying"), this);
    _shoe = shows::put(shows::ownScene(shows::named("Candy_Die_24_", color)), this);   // it will be turned
    _shadow->playAnim("init");
    _shoe->playAnim("init", [this](float) { takeOff(); });
    if ((_horse = GameCandy23::getHorse())) _horse->addAdvanceMoveStep();
}

void HorseshoeFlight::takeOff() {
    _shoe->playAnim("fly");
    _shadow->playAnim("fly");
    updateEachFrame();
}

void HorseshoeFlight::update(float seconds) {
    if (!_horse) return finish();
    _flown += seconds;
    const float frames = _flown * 60 + 0.01f;
    const float speed = 60.f * (frames < 5 ? 2 : frames < 10 ? 5 : frames < 15 ? 9 : 15);
    const Vec2 way = getParent()->toLocal(_horse->getHorsePos()) - getPosition();
    const bool arrives = way.length() <= speed * seconds;

    setPosition(getPosition() + (arrives ? way : way.normalized() * speed * seconds));
    setScale(std::max(1 - 0.4f * _flown, 0.6f));
    _trail->setPosition(getPosition() + kTrailOffset);
    for (const shows::Scene* scene : {_shoe, _shadow})
        if (Node* turned = scene->getByName("flyRotation")) turned->setRotation(180 - toDegrees(way.angle()));
    if (!arrives) return;

    _horse->addMoveStep();
    shows::playOnce(shows::put(shows::scene("Candy_24_go"), shows::Layer::efx, getPosition(), shows::kKills), "impact");
    finish();
}

void HorseshoeFlight::finish() {
    shows::leaveAfter(_trail, 0.3f);
    leave();
}

// Plays like a plain candy of its colour, and gives the horse a step when it is cleared.
class GameCandy24 : public CandyLook {
    void initUI() override {
        showLook("ice_2");
        countColor(_secondCount);
    }

    void beatSelf() override {
        _secondCount.spend();
        die({});
        shows::sound(AUDIO_CANDY_23_LIST[3]);
        createRef<HorseshoeFlight>()->start(getColor(), cells::pointOf(getLogicPos()));
    }

    Ticket _secondCount;   // its colour weighs double with the spawner
};

}   // namespace

GameCandy* make::horseshoe() {
    return createRef<GameCandy24>();
}
