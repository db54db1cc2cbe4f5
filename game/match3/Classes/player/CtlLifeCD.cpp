#include "game/match3/Classes/player/CtlLifeCD.h"

#include "engine/time/Clock.h"
#include "game/match3/Classes/player/PlayerData.h"

#include <algorithm>

void CtlLifeCD::start() {
    PlayerData& player = *PlayerData::getInstance();
    PlayerData::LifeCD& wait = player.getLifeCD();
    const bool runs = wait.start != 0 && !wait.stopped;
    if (runs || player.getLife() >= PlayerData::kMostLives) return;
    wait = {engine::clock().milliseconds(), false};
    player.setLifeCD();
}

void CtlLifeCD::stop() {
    PlayerData::getInstance()->getLifeCD().stopped = true;
    PlayerData::getInstance()->setLifeCD();
}

std::string CtlLifeCD::getCDStr() const {
    constexpr int64_t kLength = 15 * 60 * 1000;
    const int64_t left = PlayerData::getInstance()->getLifeCD().start + kLength - engine::clock().milliseconds();
    return formatTimeWithSecond(std::max<int64_t>(left, 0) / 1000);
}

std::string CtlLifeCD::formatTimeWithSecond(long seconds) {
    const auto padded = [](const std::string& number) { return number.size() < 2 ? "0" + number : number; };
    const std::array<std::string, 3> time = getDeltaTime(seconds);
    return padded(time[1]) + ":" + padded(time[2]);
}

std::array<std::string, 3> CtlLifeCD::getDeltaTime(long seconds) {
    return {std::to_string(seconds / 3600), std::to_string(seconds % 3600 / 60), std::to_string(seconds % 60)};
}
