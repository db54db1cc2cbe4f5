#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"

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
    f("_levelUnknowGoodsGroupIDArr", level.levelUnknowGoodsGroupIDArr);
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

// Each kind of value has its own setter and getter in the record.
struct Writer {
    OperationRecord& record;
    std::string suffix;

    void operator()(const char* name, int v) { record.setIntegerForKey(name + suffix, v); }
    void operator()(const char* name, std::vector<int>& v) { record.setVectorIntForKey(name + suffix, v); }
    void operator()(const char* name, std::vector<std::vector<int>>& v) {
        record.setVVectorIntForKey(name + suffix, v);
    }
    void operator()(const char* name, std::map<int, int>& v) { record.setMapIntIntForKey(name + suffix, v); }
    void operator()(const char* name, std::map<int, std::map<int, int>>& v) {
        record.setMapIntMapIntIntForKey(name + suffix, v);
    }
    void operator()(const char* name, std::map<int, std::map<int, std::vector<int>>>& v) {
        record.setMapIntMapIntVectorIntForKey(name + suffix, v);
    }
};

struct Reader {
    const OperationRecord& record;
    std::string suffix;

    void operator()(const char* name, int& v) { v = record.getIntegerForKey(name + suffix); }
    void operator()(const char* name, std::vector<int>& v) { v = record.getVectorIntForKey(name + suffix); }
    void operator()(const char* name, std::vector<std::vector<int>>& v) {
        v = record.getVVectorIntForKey(name + suffix);
    }
    void operator()(const char* name, std::map<int, int>& v) { v = record.getMapIntIntForKey(name + suffix); }
    void operator()(const char* name, std::map<int, std::map<int, int>>& v) {
        v = record.getMapIntMapIntIntForKey(name + suffix);
    }
    void operator()(const char* name, std::map<int, std::map<int, std::vector<int>>>& v) {
        v = record.getMapIntMapIntVectorIntForKey(name + suffix);
    }
};

std::string suffixOf(int n) {
    return n > 0 ? "_" + std::to_string(n) : "";
}

}   // namespace

void merge6TilesGen::setsDataForPlayScreen(int n) {
    forEachField(*this, Writer{*OperationRecord::getInstance(), suffixOf(n)});
}

void merge6TilesGen::initDataForPlayScreen(int n) {
    forEachField(*this, Reader{*OperationRecord::getInstance(), suffixOf(n)});
    // The record may come from outside. Places and pairs that lack a number mean nothing.
    const auto keepLonger = [](std::vector<std::vector<int>>& rows, size_t least) {
        std::erase_if(rows, [=](const std::vector<int>& row) { return row.size() < least; });
    };
    keepLonger(levelSlotPosType, 3);
    keepLonger(levelUnknowGoodsGroupIDArr, 4);
    keepLonger(levelLockedGoodsGroupIDArr, 4);
    keepLonger(levelContainerKeyGroupIDArr, 3);
    keepLonger(levelChangeToSameGroupIDArr, 2);
}

void merge6TilesGen::runStepExchangeSlotTiles(const std::vector<int>& step) {
    if (step.size() < 4) return;
    std::swap(levelStackTilesMap[step[0]][step[1]], levelStackTilesMap[step[2]][step[3]]);
}
