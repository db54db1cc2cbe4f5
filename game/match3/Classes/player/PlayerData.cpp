#include "game/match3/Classes/player/PlayerData.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "game/match3/Classes/M3Events.h"
#include "game/match3/Classes/Match3GameSystem.h"
#include "game/match3/Classes/player/CtlLifeCD.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr char kLife[] = "STORAGE_KEY_LIFE", kLifeStart[] = "STORAGE_KEY_LIFE_CD_START",
               kLifeStop[] = "STORAGE_KEY_LIFE_CD_STOP";
constexpr char kRated[] = "STORAGE_KEY_GAME_RATE", kMoveRates[] = "STORAGE_KEY_LAST10MOVERATES",
               kDropRate[] = "STORAGE_KEY_DROPRATE";

constexpr int kLastLevel = 10000;
constexpr size_t kRatesKept = 10;
constexpr float kLeastDropRate = 0.2f, kMostDropRate = 3;

// With so many results of at least this rate, the drop rate shrinks by that factor. The first row that holds counts.
struct EasyRun {
    float rate;
    int results;
    float factor;
};
constexpr EasyRun kEasyRuns[] = {
    {0.5f, 10, 0.5f},  {0.5f, 6, 0.75f}, {0.5f, 4, 0.85f}, {0.3f, 10, 0.75f}, {0.3f, 6, 0.85f}, {0.3f, 4, 0.95f},
    {0.2f, 10, 0.85f}, {0.2f, 6, 0.9f},  {0.2f, 4, 0.95f}, {0.1f, 10, 0.9f},  {0.1f, 6, 0.95f},
};

std::string levelKey(int id) {
    return "STORAGE_KEY_GAME_LEVEL" + std::to_string(id);
}

std::string triggerKey(int id) {
    return "STORAGE_KEY_TRIGGER_" + std::to_string(id);
}

match3::Match3GameDelegate* host() {
    return match3::Match3GameSystem::getInstance()->getMatch3GameDelegate();
}

PlayLvMes readLevel(int id) {
    const std::string text = settings().getText(levelKey(id));
    if (text.empty()) return {.id = id, .open = id == 1};
    const Json stored = Json::parse(text);
    return {id,
            stored["star"].toInt(),
            stored["score"].toInt(),
            stored["open"].toBool(),
            stored["complete"].toBool(),
            stored["failCounter"].toInt()};
}

}   // namespace

PlayerData::PlayerData() :
    _life(settings().getInt(kLife, 1)),
    _rated(settings().getBool(kRated)), _lifeCD{settings().getInt64(kLifeStart), settings().getInt(kLifeStop) == 1},
    _dropRate(settings().getFloat(kDropRate, kMostDropRate)) {
    const Json rates = Json::parse(settings().getText(kMoveRates, "[]"));
    for (const Json& rate : rates.toList()) _moveRates.push_back(rate.toFloat());
}

// --- Lives ---

void PlayerData::setLife(int lives) {
    _life = lives;
    saveLife();
}

void PlayerData::saveLife() {
    settings().setInt(kLife, _life);
}

void PlayerData::addLife(int lives) {
    setLife(std::min(_life + lives, kMostLives));
    events().send(m3::event::kLifeChange);
}

void PlayerData::reduceLife(int lives) {
    setLife(std::max(_life - lives, 0));
    events().send(m3::event::kLifeChange);
    CtlLifeCD::getInstance()->start();
}

void PlayerData::setLifeCD() {
    settings().setInt64(kLifeStart, _lifeCD.start);
    settings().setInt(kLifeStop, _lifeCD.stopped);
}

// --- Levels ---

int PlayerData::getMaxLevel() const {
    return host() ? host()->getMaxLevel() : 1;
}

void PlayerData::setMaxLevel(int level) {
    if (host()) host()->setMaxLevel(level);
}

void PlayerData::updateMaxLevel(int more) {
    setMaxLevel(std::min(getMaxLevel() + more, kLastLevel));
}

PlayLvMes* PlayerData::getLevelMes(int id) {
    if (!_levels.contains(id)) {
        _levels[id] = readLevel(id);
        saveLevelMes(id);
    }
    PlayLvMes& level = _levels[id];
    if (getMaxLevel() >= id) level.open = true;
    return &level;
}

void PlayerData::saveLevelMes(int id) {
    const auto found = _levels.find(id);
    if (found == _levels.end()) return;
    const PlayLvMes& level = found->second;
    const Json stored =
        Json::Object{{"id", level.id},     {"star", level.star},         {"score", level.score},
                     {"open", level.open}, {"complete", level.complete}, {"failCounter", level.failCounter}};
    settings().setText(levelKey(id), stored.write());
}

int PlayerData::getStars() const {
    return host() ? host()->getPropNum(match3::kStarProp) : 0;
}

void PlayerData::bookWin(int id) {
    constexpr int kStars = 1;
    PlayLvMes& level = *getLevelMes(id);
    level.star = std::max(level.star, kStars);
    level.complete = true;
    saveLevelMes(id);
    if (!host() || id < getMaxLevel()) return;
    updateMaxLevel(1);
    host()->addPropNum(match3::kStarProp, kStars);
}

void PlayerData::bookScore(int id, int score) {
    PlayLvMes& level = *getLevelMes(id);
    level.score = std::max(level.score, score);
    saveLevelMes(id);
}

void PlayerData::bookLoss(int id) {
    ++getLevelMes(id)->failCounter;
    saveLevelMes(id);
}

void PlayerData::rateGame() {
    if (!std::exchange(_rated, true)) settings().setBool(kRated, true);
}

// --- Help ---

void PlayerData::updateLast10MoveRates(float rate) {
    _moveRates.push_back(rate);
    if (_moveRates.size() > kRatesKept) _moveRates.erase(_moveRates.begin(), _moveRates.end() - kRatesKept);
    settings().setText(kMoveRates, Json(_moveRates).write());
    initDropRate();
}

void PlayerData::initDropRate() {
    constexpr size_t kLongAgo = 4;   // the oldest results, whose losses are forgiven
    const auto isBad = [](float rate) { return rate <= 0; };
    const auto recent = _moveRates.begin() + long(std::min(kLongAgo, _moveRates.size()));
    if (std::count_if(recent, _moveRates.end(), isBad) >= 3) return dropRateScale(100);
    if (!_moveRates.empty() && isBad(_moveRates.back())) return dropRateScale(1.5f);
    for (const EasyRun& run : kEasyRuns)
        if (std::ranges::count_if(_moveRates, [&](float rate) { return rate >= run.rate; }) >= run.results)
            return dropRateScale(run.factor);
}

void PlayerData::dropRateScale(float factor) {
    _dropRate = std::clamp(_dropRate * factor, kLeastDropRate, kMostDropRate);
    settings().setFloat(kDropRate, _dropRate);
}

// --- Lessons ---

bool PlayerData::getTriggerStatus(int id) const {
    return settings().getBool(triggerKey(id));
}

void PlayerData::setTriggerStatus(int id, bool done) {
    settings().setBool(triggerKey(id), done);
}
