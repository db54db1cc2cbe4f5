#pragma once

#include "tests/match3/DrawnBoard.h"

#include <random>

// A level that no designer would make: every kind of piece and of ground at once, with many specials.
class WildLevel {
public:
    explicit WildLevel(std::mt19937& chance) : _chance(chance) {
        _level.id = 1;
        _level.moveLimit = 30;
        _level.scoreTargets = {1000, 5000, 10000};
        _level.filbert = {1, 2, 3};
        _level.tileMap.fill(m3::kIsCell);
        _level.tileCandy.fill(kCandyNormal);
        addGoalsAndRules();
        if (oneIn(3)) addRoad();
        if (oneIn(2)) addSquare();
        if (oneIn(2)) addMuncher();
        if (oneIn(3)) addCurtain();
        for (int i = m3::kColumns; i < m3::kCells; ++i) decorate(m3::cellAt(i));
        if (oneIn(3) && ground({0, 9}) && ground({8, 3})) _level.portals.push_back({9, 0, 3, 8, oneIn(2)});
        if (oneIn(3) && ground({4, 9}) && ground({4, 2})) _level.portals.push_back({9, 4, 2, 4, oneIn(2)});
    }

    const s_level_cfg& level() const { return _level; }

private:
    int below(int count) { return int(_chance() % unsigned(count)); }
    bool oneIn(int count) { return below(count) == 0; }
    template <class T> T anyOf(std::initializer_list<T> list) { return list.begin()[below(int(list.size()))]; }
    uint32_t& ground(LogicPos cell) { return _level.tileMap[size_t(m3::indexOf(cell))]; }
    void put(LogicPos cell, CANDY_TYPE type, int data = 0) {
        _level.tileCandy[size_t(m3::indexOf(cell))] = m3::candyWord(type, kNoColor, data);
        _taken.set(size_t(m3::indexOf(cell)));
    }

    void addGoalsAndRules() {
        std::vector goals{kGoalPaper,  kGoalFilbert, kGoalDoughnut, kGoalChest, kGoalClam, kGoalIce,
                          kGoalTurkey, kGoalHoney,   kGoalMuncher,  kGoalBird,  kGoalFire, kGoalPet,
                          kGoalBomb,   kGoalStriped, kGoalBottle,   kGoalX};
        std::ranges::shuffle(goals, _chance);
        for (size_t i = 0; i < 4; ++i) _level.goals.push_back({goals[i], 3 + below(20)});

        auto& first = _level.rules[RULE_NAME[0]];
        for (int color = 1, colors = oneIn(8) ? 4 : 5 + below(2); color <= colors; ++color)
            first.push_back({kCandyNormal, CANDY_COLOR(color), 0, 30});
        auto& later = _level.rules[RULE_NAME[1]] = first;
        for (const CANDY_TYPE type : {kCandyHor, kCandyVer, kCandyX, kCandyBomb, kCandyRainbow, kCandyDoughnut,
                                      kCandyClam, kCandyIceBlock, kCandyReleaser, kCandyHorseshoe, kCandyMiniGame})
            later.push_back({type, kNoColor, m3::isSpecial(type) ? 0 : 1, 1});
        for (int column = 0; column < m3::kColumns; ++column) {
            ground({float(column), 0}) |= m3::kSpawnPoint | (column == 4 ? uint32_t(m3::kFilbertEntry) : 0);
            ground({float(column), 9}) |= m3::kFilbertExit;
            _level.spawnTiles.push_back({0, column, RULE_NAME[1]});
        }
    }

    void addRoad() {
        for (int column = 0; column < m3::kColumns; ++column)
            ground({float(column), 8}) |= m3::kHorseRoad | m3::kRoadDirection.word(column < 8 ? kRight : kNoDir);
        put({0, 8}, kCandyHorse);
        put({8, 8}, kCandyHorse, 1);
        _level.rules[RULE_NAME[1]].push_back({kCandyHorseshoe, kNoColor, 0, 8});
    }

    void addSquare() {
        constexpr LogicPos kCorners[] = {{0, 0}, {0, -1}, {1, -1}, {1, 0}};
        const LogicPos anchor(float(below(8)), float(6 + below(2)));
        const CANDY_TYPE type = anyOf({kCandyBottle, kCandyBird, kCandyIceBox});
        const int count = 3 + below(3);
        for (int corner = 0; corner < 4; ++corner) {
            const LogicPos cell = anchor + kCorners[corner];
            if (type == kCandyIceBox) {
                ground(cell) |= m3::kIceBoxed | m3::kIceBoxCorner.word(corner);
                put(cell, anyOf({kCandyNormal, kCandyBomb, kCandyRainbow, kCandyFilbert, kCandyDoughnut, kCandyNone}));
            } else {
                put(cell, type, count << 3 | (corner + 1));
            }
        }
    }

    void addMuncher() {
        const LogicPos start(float(below(6)), 4);
        put(start, kCandyMuncher, kRight << 1 | 1);
        for (const float step : {1.f, 2.f}) put(start + LogicPos(step, 0), kCandyMuncher);
    }

    void addCurtain() {
        const LogicPos top(float(below(m3::kColumns)), 1);
        ground(top) |= m3::kIsCurtainTop.word(1);
        for (const float step : {0.f, 1.f, 2.f}) ground(top + LogicPos(0, step)) |= m3::kCurtain;
    }

    void decorate(LogicPos cell) {
        if (oneIn(6)) ground(cell) |= m3::kPaper | m3::kMorePaper.word(below(2));
        if (oneIn(15)) ground(cell) |= m3::kHoney;
        if (oneIn(30)) ground(cell) |= m3::kLock;
        if (_taken[size_t(m3::indexOf(cell))] || ground(cell) & (m3::kHorseRoad | m3::kCurtain)) return;
        if (oneIn(40)) {
            ground(cell) = 0;
            return put(cell, kCandyNone);
        }
        if (oneIn(50)) ground(cell) |= m3::kPuzzle;
        if (oneIn(30)) ground(cell) |= m3::kPetMask | m3::kMaskLook.word(2) | m3::kPet | m3::kPetLook.word(2);
        if (oneIn(30)) ground(cell) |= m3::kIced | m3::kMoreIce.word(below(2));
        if (oneIn(8)) return put(cell, anyOf({kCandyHor, kCandyVer, kCandyX, kCandyBomb, kCandyRainbow}));
        if (!oneIn(7) || ground(cell) & m3::kIced) return;
        const auto [type, data] = anyOf<std::pair<CANDY_TYPE, int>>({{kCandyHoneypot, 2},
                                                                     {kCandyPenguinBox, 1},
                                                                     {kCandyCoconut, 3},
                                                                     {kCandyClam, 1},
                                                                     {kCandyBox, 2},
                                                                     {kCandyLinked, 4},
                                                                     {kCandyTurkey, 9},
                                                                     {kCandyTurkey, 2},
                                                                     {kCandyChest, 5},
                                                                     {kCandyChest, 2},
                                                                     {kCandyLoose, 0},
                                                                     {kCandyFire, 2}});
        put(cell, type, data);
    }

    std::mt19937& _chance;
    s_level_cfg _level;
    CtlGridMap::CellSet _taken;
};
