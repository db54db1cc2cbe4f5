#pragma once

#include "engine/base/Single.h"

#include <cstdint>
#include <map>
#include <vector>

// How the player has fared in one level.
struct PlayLvMes {
    int id = 0, star = 0, score = 0;
    bool open = false, complete = false;
    int failCounter = 0;
};

// What match-3 remembers of its player from one run to the next. How far they have come is the host's to know.
class PlayerData : public engine::Singleton<PlayerData> {
public:
    static constexpr int kMostLives = 5;

    // The wait for the next life.
    struct LifeCD {
        int64_t start = 0;   // milliseconds since 1970; 0: never
        bool stopped = false;
    };

    PlayerData();

    // --- Lives ---
    int getLife() const { return _life; }
    void setLife(int lives);
    void saveLife();
    void addLife(int lives);
    void reduceLife(int lives);
    LifeCD& getLifeCD() { return _lifeCD; }
    void setLifeCD();   // stores it

    // --- Levels ---
    int getMaxLevel() const;   // the highest that may be played
    void setMaxLevel(int level);
    void updateMaxLevel(int more);
    PlayLvMes* getLevelMes(int id);   // good for the whole run
    void saveLevelMes(int id);
    int getStars() const;                // the host's
    void bookWin(int id);                // the newest level opens the next one and brings a star
    void bookScore(int id, int score);   // if it is the best so far
    void bookLoss(int id);

    bool isRateGame() const { return _rated; }
    void rateGame();

    // --- Help: the drop rate rises after losses and sinks after easy wins ---
    void updateLast10MoveRates(float rate);   // the share of its moves that a level had left at its end
    const std::vector<float>& getLast10MoveRates() const { return _moveRates; }
    float getDropRate() const { return _dropRate; }
    void initDropRate();
    void dropRateScale(float factor);

    // --- Lessons that have been shown ---
    bool getTriggerStatus(int id) const;
    void setTriggerStatus(int id, bool done);

private:
    int _life;
    bool _rated;
    std::map<int, PlayLvMes> _levels;
    LifeCD _lifeCD;
    std::vector<float> _moveRates;   // oldest first
    float _dropRate;
};
