#include "game/match3/Classes/pieces/creatures/GameCandyFilbert.h"

#include "engine/time/Random.h"
#include "game/match3/Classes/pieces/LevelMemory.h"
#include "game/match3/Classes/pieces/Makers.h"
#include "game/match3/Classes/tables/Sounds.h"
#include "game/zyr_utils/tools/Chance.h"

using shows::named;

namespace {

void cry() {
    shows::sound(AUDIO_CANDY_11_LIST[5 + engine::random().uniform(0, 5)]);
}

}   // namespace

void GameCandyFilbert::initUI() {
    if (_data == 0) _data = zyrutils::randomInt(1, 3);
    _figure = shows::put(shows::figure("s_candy_11", "s_candy_11", 0.95f), this);
    _figure->setSkin(named(_data));
    _figure->play(0, named("idle", engine::random().uniform(1, 3)), true);
    _figure->setCompleted([this](engine::Track* track) { goOnAfter(track->getAnimationName()); });
    LevelMemory::get().filberts.admit(_allowance);
}

void GameCandyFilbert::goOnAfter(const std::string& animation) {
    if (animation == "suo_dian")
        lockInit();
    else if (animation.starts_with("idle") || animation == "hit" || animation.ends_with("_luodi"))
        _figure->play(0, named("idle", zyrutils::randomInt(1, 3)), false);
}

void GameCandyFilbert::collect() {
    setFbBeatType(kBeatByMatch);
    _ignoreChangeState = false;
    die({.seconds = 1.25f});
    once("GameCandyFilbert_collect", 1.2f, [](float) { shows::sound(AUDIO_CANDY_11_LIST[0]); });
}

void GameCandyFilbert::playTouchAni() {
    _figure->play(0, "hit", false);
    cry();
}

void GameCandyFilbert::playLockTouchAni() {
    _figure->play(0, "suo_dian", false);
    cry();
}

GameCandy* make::filbert() {
    return engine::createRef<GameCandyFilbert>();
}
