/*
 * Feeds levels and play records to the one tile generator and then queries it for shelves and
 * layers. The generator is a singleton, so each use starts with cleanData(), or tiles of the
 * previous input would mix with the new ones. A record goes the long way round: OperationRecord
 * parses the text, and the generator then builds its tiles from there.
 */
#include "tests/broken/Levels.h"

#include "engine/files/Files.h"
#include "game/merge6/Classes/merge6/generator/merge6TilesGen.h"
#include "game/merge6/Classes/merge6/record/OperationRecord.h"
#include "tests/broken/Engine.h"
#include "tests/support/TempFolder.h"

#include <cstdlib>

using namespace engine;

namespace {

merge6TilesGen* cleanGenerator() {
    theEngine();
    merge6TilesGen* gen = merge6TilesGen::getInstance();
    gen->cleanData();
    return gen;
}

// What a board does that is built from the level.
void askForAllShelves(merge6TilesGen* gen) {
    // The ranges are fixed and take no notice of the level, so shelves and layers that it does not
    // have are asked for as well.
    for (int shelf = 1; shelf <= 60; ++shelf) {
        (void)gen->getContainerFeature(shelf);
        for (int layer = 1; layer <= 4; ++layer) {
            (void)gen->getNextTilesArr(layer, shelf, true);
            (void)gen->getTileFeatureType(layer, shelf, 0, shelf);
        }
    }
}

}   // namespace

std::vector<Bytes> levelSamples() {
    theEngine();
    Bytes map = files().bytes(ASSETS "/level0009.json");
    const std::string list = R"({"layers":[{"data":[2,2,0,3,5,6,7,2,2],"properties":[{"name":"goodsCount","value":12},
        {"name":"emptyCount","value":9},{"name":"limitTimeSec","value":300},{"name":"lockShelfCount","value":2},
        {"name":"chainCount","value":2},{"name":"unknowGoodsCount","value":2},{"name":"colorsCount","value":"2,3"}]}]})";
    return {std::move(map), {list.begin(), list.end()}};
}

void readLevel(ByteSpan bytes) {
    static const TempFolder folder;
    merge6TilesGen* gen = cleanGenerator();
    folder.write("level.json", asText(bytes));
    gen->initData(6, folder / "level.json");
    // Whatever the file says, the level can be won.
    std::map<int, int> goods;
    for (const auto& [layer, shelves] : gen->levelStackTilesMap)
        for (const auto& [index, slots] : shelves)
            for (const int group : slots) ++goods[group];
    // Each group must fill exactly three slots over all layers and shelves; two or four both
    // abort. A group that occurs nowhere is counted as 0 by the map and aborts too. Slot values
    // outside 1 to levelMaxTilesType are counted but not judged.
    for (int group = 1; group <= gen->levelMaxTilesType; ++group)
        if (goods[group] != 3) std::abort();
    askForAllShelves(gen);
}

std::vector<Bytes> recordSamples() {
    merge6TilesGen* gen = cleanGenerator();
    gen->initData(6, "none");
    // The exchange is noted after the level is set up, so the dump holds a level with a move on
    // it.
    OperationRecord::getInstance()->setOperationRecord(OperationRecord::kExchange, {3, 1, 3, 4});
    const std::string text = OperationRecord::getInstance()->getDataStringDump();
    return {{text.begin(), text.end()}};
}

void readRecord(ByteSpan bytes) {
    merge6TilesGen* gen = cleanGenerator();
    // Has to come before initDataForPlayScreen(), which is given no text of its own.
    OperationRecord::getInstance()->initScreenPlayjsonData(std::string(asText(bytes)));
    gen->initDataForPlayScreen(0);
    askForAllShelves(gen);
}
