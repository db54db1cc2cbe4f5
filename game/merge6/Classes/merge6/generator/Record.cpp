/*
 * Turns a dealt level into Json values in the OperationRecord and builds it up again from them.
 * One list of names and members, forEachField, serves both ways: setsDataForPlayScreen walks it
 * with toJson, initDataForPlayScreen with read. Each kind of member therefore needs an overload of
 * both. A number above 0 adds a suffix to the names, so several states can be kept side by side. A
 * value that follows from recorded ones is worked out again after reading.
 */
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

#include <cstdlib>

using engine::Json;
using namespace merge6;

namespace {

// All fields that make a level, with the names under which they are recorded.
template <class F> void forEachField(merge6TilesGen& level, F f) {
    f("_levelid", level.levelid);
    f("_levelEveryStackMaxSlot", level.levelEveryStackMaxSlot);
    f("_levelEveryStackMaxContainer", level.levelEveryStackMaxContainer);
    f("_levelOverTime", level.levelOverTime);
    f("_levelMaxContainer", level.levelMaxContainer);
    f("_levelFirstStackBlankNum", level.levelFirstStackBlankNum);
    f("_levelMaxStack", level.levelMaxStack);
    f("_levelMaxTilesType", level.levelMaxTilesType);
    f("_level_lockedCount", level.level_lockedCount);
    f("_level_coinsCount", level.level_coinsCount);
    f("_level_countDownShelfCount", level.level_countDownShelfCount);
    f("_level_glassCount", level.level_glassCount);
    f("_level_lockShelfCount", level.level_lockShelfCount);
    f("_level_tntTime", level.level_tntTime);
    f("_level_unknowGoodsCount", level.level_unknowGoodsCount);
    f("_level_colorsCount", level.level_colorsCount);
    // The recorded name is spelled differently from the member. A record is found again only under
    // the name it was written with, so changing the text here cuts off records that exist already.
    f("_levelUnknowGoodsGroupIDArr", level.levelUnknownGoodsGroupIDArr);
    f("_levelLockedGoodsGroupIDArr", level.levelLockedGoodsGroupIDArr);
    f("_levelCountDownShelfContIDArr", level.levelCountDownShelfContIDArr);
    f("_levelGlassShelfContIDArr", level.levelGlassShelfContIDArr);
    f("_levelLockedShelfContIDArr", level.levelLockedShelfContIDArr);
    f("_levelContainerKeyGroupIDArr", level.levelContainerKeyGroupIDArr);
    f("_levelHaveUsedTileKeyIndex", level.levelHaveUsedTileKeyIndex);
    f("_levelChangeToSameGroupIDArr", level.levelChangeToSameGroupIDArr);
    f("_levelSlotPosType", level.levelSlotPosType);
    f("_levelEveryStackRemoveTilesType", level.levelEveryStackRemoveTilesType);
    f("_levelEveryStackKeepTilesType", level.levelEveryStackKeepTilesType);
    f("_levelTempAllTilesArr", level.levelTempAllTilesArr);
    f("_levelStackTilesMap", level.levelStackTilesMap);
    f("_levelStackTilesLockMap", level.levelStackTilesLockMap);
    f("_levelStackContainerIndexMap", level.levelStackContainerIndexMap);
    f("_levelTilesGroupAndTypeMap", level.levelTilesGroupAndTypeMap);
    f("_levelTilesKeyAndKeyPoolIdxMap", level.levelTilesKeyAndKeyPoolIdxMap);
}

// --- Places and pairs are recorded as lists of numbers ---

std::vector<int*> numbersOf(ShelfPlace& shelf) {
    // The order of these pointers is the recorded format, for writing and reading alike. They
    // point into the argument, so it must outlive the list.
    return {&shelf.x, &shelf.y, &shelf.type};
}

std::vector<int*> numbersOf(SlotPlace& place) {
    return {&place.layer, &place.index, &place.slot};
}

std::vector<int*> numbersOf(PlacedGoods& goods) {
    // The place is laid flat before the group: layer 2, shelf 5, slot 0 and group 7 become [2, 5,
    // 0, 7].
    return {&goods.place.layer, &goods.place.index, &goods.place.slot, &goods.group};
}

std::vector<int*> numbersOf(LookAlike& pair) {
    return {&pair.group, &pair.model, &pair.oldType, &pair.newType};
}

template <class T>
concept Row = requires(T row) {
    // A struct becomes a row by having a numbersOf overload. That overload must stand above this
    // point, since the lookup from here does not find later ones in this unnamed namespace.
    numbersOf(row);
};

// --- Writing ---

Json toJson(int value) {
    return value;
}

Json toJson(Row auto row) {
    // The row comes in as a copy, because numbersOf needs something it may point into for writing.
    Json::List list;
    for (const int* number : numbersOf(row)) list.emplace_back(*number);
    return list;
}

template <class T> Json toJson(const std::vector<T>& values) {
    Json::List list;
    list.reserve(values.size());
    for (const T& value : values) list.push_back(toJson(value));
    return list;
}

template <class T> Json toJson(const std::map<int, T>& values) {
    // Keys become text. For a map within a map, the call for the value comes back to this same
    // template, down to the lists of numbers.
    Json::Object object;
    for (const auto& [key, value] : values) object.emplace(std::to_string(key), toJson(value));
    return object;
}

// --- Reading. The record may come from outside: what is of another kind reads 0 or empty ---

void read(const Json& json, int& value) {
    value = json.toInt();
}

void read(const Json& json, std::vector<int>& values) {
    values.clear();
    for (const Json& value : json.toList()) values.push_back(value.toInt());
}

// A row that lacks a number means nothing.
template <Row T> void read(const Json& json, std::vector<T>& rows) {
    rows.clear();
    for (const Json& list : json.toList()) {
        T row;
        const std::vector<int*> numbers = numbersOf(row);
        // A PlacedGoods needs four numbers, so [2, 5, 0] is skipped and the rows behind it move
        // up. Numbers beyond the fourth are ignored.
        if (list.toList().size() < numbers.size()) continue;
        for (size_t i = 0; i < numbers.size(); ++i) *numbers[i] = list[i].toInt();
        rows.push_back(row);
    }
}

template <class T> void read(const Json& json, std::map<int, T>& values) {
    values.clear();
    // A key that does not begin with a number reads as 0, and of several keys with the same number
    // the last one read stays.
    for (const auto& [key, value] : json.toObject()) read(value, values[std::atoi(key.c_str())]);
}

std::string suffixOf(int n) {
    // With n = 2, "_levelid" is recorded as "_levelid_2"; with 0 the name stays as it is.
    return n > 0 ? "_" + std::to_string(n) : "";
}

}   // namespace

void merge6TilesGen::setsDataForPlayScreen(int n) {
    OperationRecord* record = OperationRecord::getInstance();
    forEachField(*this, [&](const char* name, const auto& field) { record->set(name + suffixOf(n), toJson(field)); });
}

void merge6TilesGen::initDataForPlayScreen(int n) {
    const OperationRecord* record = OperationRecord::getInstance();
    forEachField(*this, [&](const char* name, auto& field) { read(record->get(name + suffixOf(n)), field); });
    // levelCountDownShelfKeepCount is not among the recorded fields, so it is derived from the
    // count-down shelves, which must have been read by now.
    keepSomeClocksOpen();
}

void merge6TilesGen::runStepExchangeSlotTiles(const std::vector<int>& step) {
    // A step holds layer and shelf index of one shelf, then of the other: {3, 2, 4, 5} swaps all
    // slots of shelf 2 in layer 3 with those of shelf 5 in layer 4. Shorter steps do nothing.
    if (step.size() < 4) return;
    std::swap(levelStackTilesMap[step[0]][step[1]], levelStackTilesMap[step[2]][step[3]]);
}
