#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

// The horse, or with a data other than 0 the rainbow at the end of its road. No hit harms either.
//
// Each horseshoe that the player clears flies to the horse and gives it a step. When none is in the air any more it
// runs them all, and changes places with the pieces in its way. A lock or a fixed piece stops it and costs the steps.
class GameCandy23 : public GameCandy {
public:
    // A level has one; null when it has none.
    static GameCandy23* getHorse();
    static void setHorse(GameCandy23* horse);

    engine::Vec2 getHorsePos() const;   // in the world
    void addAdvanceMoveStep() { ++_stepsInFlight; }
    void addMoveStep();   // that one has arrived
    bool hasSteps() const;   // that it can run now: one in ice keeps them until it is free
    void checkContinueRun();

    void rest();
    void horseOut();

private:
    enum class State { standing, receiving, running, home };

    void initUI() override;
    void beatSelf() override {}   // it takes no harm
    bool isRainbow() const { return _data != 0; }

    ZYR_DIR roadDir() const;
    void reservePath();
    void moveOneStep();
    void arrive(LogicPos target);
    void reachRainbow(GameCandy23& rainbow);

    ZYR_DIR getNormalDir() const;
    // Answers how long it lasts.
    float play(ZYR_DIR facing, const std::string& animation);
    float playRun(ZYR_DIR dir);
    void playStop();
    void goOnAfter(const std::string& animation);

    shows::Figure* _figure = nullptr;   // the horse's child
    State _state = State::standing;
    ZYR_DIR _facing = kRight;
    int _stepsInFlight = 0, _steps = 0;
    int _stepsOfTurn = 0;   // more than two make it happy
    int _hoofbeats = 0;
};
