#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Single.h"
#include "game/match3/Classes/M3Types.h"

#include <array>
#include <deque>
#include <string>

class GameCandy;

// Notes what it takes to play one of the first hundred levels again: its pieces, the player's swaps and the board's
// draws. The notes become a line of text, and such a line can be read back and handed out value by value.
//
// In later levels, and before the first, nothing is noted. Who asks for more than there is gets what is said below.
class CtlUserActRec : public engine::Singleton<CtlUserActRec> {
public:
    void levelStart();

    // --- Noting ---
    uint32_t conversionCandy(const GameCandy* piece) const;
    void RecordOneTileCandy(const GameCandy* piece, LogicPos cell);
    void recordOneDropCandy(const GameCandy* piece, int column);
    void recordCandyOkAction(LogicPos from, LogicPos to);
    void recordCandyUnlessAction(LogicPos from, LogicPos to);
    void recordMoveTime(uint32_t kind);   // in bits 28 to 31
    void recordLoopEndActNum() { note(loopCounts, 0); }
    void recordOneOutBoost(char kind, LogicPos cell);
    void recordOneInBoost(char kind) { note(boostKinds, kind); }
    void recordOneInBoostAction(LogicPos cell);
    void recordRainBowSpePos(LogicPos cell) { noteCell(rainbowCells, cell); }
    void recordRainBowSpeData(char value) { note(rainbowData, value); }
    void recordRainBowNormal(char value) { note(rainbowNormal, value); }
    void recordOneReroll(int index) { note(rerolls, index); }
    void recordIceEatPos(LogicPos cell) { noteCell(iceCells, cell); }
    void recordGingerRandomNum(int number) { note(gingerNumbers, number); }
    void recordLevelState(int state) { noteEnd(_levelState, state); }
    void recordLevelType(int type) { noteEnd(_levelType, type); }
    void recordLevelMoves(int moves) { noteEnd(_levelMoves, moves); }

    // --- As text: the record's bytes, four to a number, then ">" ---
    int saveFile();   // adds to the saved text
    const std::string& getSavedStr() const { return _savedText; }
    int readDataFromString(const std::string& text);   // -1 for one that begins with "#"
    void readDataFromData(engine::ByteSpan record);    // what is cut off reads as zeros
    // Begins a level and reads its text file; in level mode the next game of its list, in the folder that the setting
    // "m3ReplayPath" names.
    int readFile();
    void setLevelMode(bool on) { _levelMode = on; }

    // --- Handing out: cells end with (-1, -1), booster kinds and rainbow data with 97, all else with 0 ---
    uint32_t getTileCandy(LogicPos cell) const;
    uint32_t popDropCandy(int column);
    LogicPos popCandyOkAction() { return popCell(okSwaps); }
    LogicPos popCandyUnlessAction() { return popCell(uselessSwaps); }
    LogicPos getOneInBoostAction() { return popCell(boostCells); }
    int getOneInBoost() { return int(pop(boostKinds, kNoKind)); }
    LogicPos popBoostAction(char& kind);
    std::vector<int32_t> getOutBoost() const { return {_lists[outBoosts].begin(), _lists[outBoosts].end()}; }
    LogicPos popRainBowSpePos() { return popCell(rainbowCells); }
    int popRainBowSpeData() { return int(pop(rainbowData, kNoKind)); }
    int popRainBowNormal() { return int8_t(pop(rainbowNormal)); }
    int popOneReroll() { return int8_t(pop(rerolls)); }
    LogicPos popIceEatPos() { return popCell(iceCells); }
    int popGingerRandomNum() { return int8_t(pop(gingerNumbers)); }
    int popLoopEndActNum() { return int(pop(loopCounts)); }
    bool popMoveTime(uint32_t& entry);
    int getLevelState() const { return _active ? _levelState : 0; }
    int getLevelType() const { return _active ? _levelType : 0; }
    int getLevelMoves() const { return _active ? _levelMoves : 0; }

private:
    // In the order of the record, after the drops of the nine columns.
    enum List {
        okSwaps = m3::kColumns,
        uselessSwaps,
        boostCells,
        loopCounts,
        moveTimes,
        outBoosts,
        boostKinds,
        rainbowNormal,
        rainbowCells,
        rainbowData,
        rerolls,
        iceCells,
        gingerNumbers,
        listCount
    };
    static constexpr uint32_t kNoKind = 97;

    static int widthOf(int list);   // of its count and of each entry, in bytes
    static size_t roomOf(int list);
    void note(int list, uint32_t value);
    void noteCell(List list, LogicPos cell);
    void noteSwap(List list, LogicPos from, LogicPos to, uint32_t kind);
    void noteEnd(int8_t& field, int value) const;
    uint32_t pop(int list, uint32_t otherwise = 0);
    LogicPos popCell(List list);

    bool _active = false, _levelMode = false;
    double _actionStamp = 0;
    std::array<uint32_t, m3::kCells> _board{};
    std::array<std::deque<uint32_t>, listCount> _lists;
    int8_t _levelState = 0, _levelType = 0, _levelMoves = 0;
    size_t _replayCounter = 0;
    std::string _savedText;
};
