#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <array>
#include <deque>
#include <map>
#include <string>
#include <vector>

class GameCandy;

// Decides which piece comes next: the colours of the first board, so that it has no ready-made match, and all that
// drops in later. While the colours are evenly spread, the most common one is three times as likely, which makes for
// cascades.
class CtlSpawnRate : public engine::Singleton<CtlSpawnRate> {
public:
    using Rule = std::vector<s_drop_candy_mes>;

    void init();

    // Both put the new piece into its cell. Null when the level's rules name nothing that exists.
    GameCandy* spawnInitCandy(LogicPos cell, const s_drop_candy_mes& like);
    GameCandy* spawnDropCandy(LogicPos cell);

    // Of type none when nothing has a weight. The second one favours a colour the more, the worse the player has fared.
    s_drop_candy_mes getSpawnCandyMes(const Rule& candidates, bool boost) const;
    s_drop_candy_mes getSpawnCandyMes2(const Rule& candidates) const;

    const std::vector<CANDY_COLOR>& getInitColorArray() const { return _initColors; }   // may be empty
    void addExistColor(CANDY_COLOR color) { countColor(color, 1); }
    void reduceExistColor(CANDY_COLOR color) { countColor(color, -1); }
    // A bit for each guest that the rule lets in: 1 filbert, 2 doughnut, 4 clam, 8 loose, 16 releaser, 32 ice block.
    int getRuleType(const std::string& rule) const;

private:
    void countColor(CANDY_COLOR color, int change);
    CANDY_COLOR favouredColor(bool always = false) const;
    s_drop_candy_mes chooseDrop(LogicPos cell);

    std::array<int, 7> _colorCounts{};
    std::map<std::string, Rule> _rules;
    std::array<const Rule*, m3::kCells> _ruleOfCell{};       // in _rules
    std::map<int, std::deque<s_drop_candy_mes>> _scripted;   // by cell index
    std::vector<CANDY_COLOR> _initColors;
};
