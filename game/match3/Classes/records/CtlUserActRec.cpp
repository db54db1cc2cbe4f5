/*
 * Keeps the notes of a level in queues of limited length: noting adds at the back and handing out
 * takes from the front, so a replay has to ask for values in the order in which they were noted.
 * levelStart must come first, as it empties the queues and decides by the level number whether
 * notes are taken. Swaps and boosters also note a time and raise the count of actions in the
 * current loop.
 */
#include "game/match3/Classes/records/CtlUserActRec.h"

#include "engine/time/Clock.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/pieces/GameCandy.h"

#include <algorithm>

namespace {

constexpr int kLastRecordedLevel = 100;
constexpr uint32_t kUselessSwap = 1 << 28, kOkSwap = 2 << 28, kBoost = 3 << 28;
constexpr uint32_t kMilliseconds = (1 << 28) - 1;
constexpr LogicPos kNoCell{-1, -1};

LogicPos clamped(LogicPos cell) {
    return {std::clamp<float>(cell.x, 0, m3::kColumns - 1), std::clamp<float>(cell.y, 0, m3::kRows - 1)};
}

// Packs a cell into one byte, x in the low four bits and y in the high: (3, 5) becomes 3 + 5 * 16
// = 83.
uint32_t byteOf(LogicPos cell) {
    return (uint32_t(int(cell.x)) & 15) | (uint32_t(int(cell.y)) & 15) << 4;
}

}   // namespace

// The replay counter and the level mode are left alone, so that reading can go on to the next game
// of a list.
void CtlUserActRec::levelStart() {
    _active = M3GVar::_lvId <= kLastRecordedLevel;
    _actionStamp = engine::clock().processorSeconds();
    _board = {};
    for (auto& list : _lists) list.clear();
    _levelState = _levelType = _levelMoves = 0;
    _savedText.clear();
}

// --- Noting ---

uint32_t CtlUserActRec::conversionCandy(const GameCandy* piece) const {
    return _active && piece ? uint32_t(m3::candyWord(piece->getType(), piece->getColor(), piece->getData())) : 0;
}

void CtlUserActRec::RecordOneTileCandy(const GameCandy* piece, LogicPos cell) {
    _board[m3::indexOf(clamped(cell))] = conversionCandy(piece);
}

void CtlUserActRec::recordOneDropCandy(const GameCandy* piece, int column) {
    if (column >= 0 && column < m3::kColumns) note(column, conversionCandy(piece));
}

void CtlUserActRec::recordCandyOkAction(LogicPos from, LogicPos to) {
    noteSwap(okSwaps, from, to, kOkSwap);
}

void CtlUserActRec::recordCandyUnlessAction(LogicPos from, LogicPos to) {
    noteSwap(uselessSwaps, from, to, kUselessSwap);
}

void CtlUserActRec::recordMoveTime(uint32_t kind) {
    if (!_active) return;
    const double now = engine::clock().processorSeconds();
    // The time runs from the previous action, or from the level's start for the first; 1.25 s is
    // stored as 1250 below the kind's bits.
    note(moveTimes, kind | (uint32_t(int64_t((now - _actionStamp) * 1000)) & kMilliseconds));
    _actionStamp = now;
    if (_lists[loopCounts].empty()) recordLoopEndActNum();
    // The count is saved as one byte, so it stops at 255 instead of wrapping to 0.
    _lists[loopCounts].back() = std::min(_lists[loopCounts].back() + 1, 255u);
}

void CtlUserActRec::recordOneOutBoost(char kind, LogicPos cell) {
    note(outBoosts, (uint32_t(kind) & 15) << 8 | byteOf(clamped(cell)));
}

void CtlUserActRec::recordOneInBoostAction(LogicPos cell) {
    noteCell(boostCells, cell);
    recordMoveTime(kBoost);
}

int CtlUserActRec::widthOf(int list) {
    return list < m3::kColumns || list == moveTimes || list == outBoosts ? 4 : 1;
}

// Most counts of one byte are read with a sign.
size_t CtlUserActRec::roomOf(int list) {
    if (widthOf(list) > 1) return 1 << 16;
    return list == loopCounts || list == gingerNumbers ? 255 : 127;
}

void CtlUserActRec::note(int list, uint32_t value) {
    // One-byte entries keep their low eight bits: -1 is held as 255 and becomes -1 again where the
    // reader casts to int8_t.
    if (_active && _lists[list].size() < roomOf(list)) _lists[list].push_back(widthOf(list) == 1 ? value & 255 : value);
}

void CtlUserActRec::noteCell(List list, LogicPos cell) {
    note(list, byteOf(cell));
}

void CtlUserActRec::noteSwap(List list, LogicPos from, LogicPos to, uint32_t kind) {
    // A swap needs room for both cells, or else neither they nor its time are noted. With room for
    // 127, the swap after 63 others is dropped.
    if (_lists[list].size() + 2 > roomOf(list)) return;
    noteCell(list, from);
    noteCell(list, to);
    recordMoveTime(kind);
}

void CtlUserActRec::noteEnd(int8_t& field, int value) const {
    if (_active) field = int8_t(value);
}

// --- Handing out ---

uint32_t CtlUserActRec::getTileCandy(LogicPos cell) const {
    return m3::onBoard(cell) ? _board[m3::indexOf(cell)] : 0;
}

uint32_t CtlUserActRec::popDropCandy(int column) {
    return column >= 0 && column < m3::kColumns ? pop(column) : 0;
}

LogicPos CtlUserActRec::popBoostAction(char& kind) {
    kind = char(getOneInBoost());
    return getOneInBoostAction();
}

bool CtlUserActRec::popMoveTime(uint32_t& entry) {
    if (_lists[moveTimes].empty()) return false;
    entry = pop(moveTimes);
    return true;
}

uint32_t CtlUserActRec::pop(int list, uint32_t otherwise) {
    if (_lists[list].empty()) return otherwise;
    const uint32_t value = _lists[list].front();
    _lists[list].pop_front();
    return value;
}

LogicPos CtlUserActRec::popCell(List list) {
    // Emptiness is checked first, because pop's 0 would read as the real cell (0, 0).
    if (_lists[list].empty()) return kNoCell;
    const uint32_t byte = pop(list);
    return {float(byte & 15), float(byte >> 4)};
}
