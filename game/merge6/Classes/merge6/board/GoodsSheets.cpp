#include "game/merge6/Classes/merge6/board/GoodsSheets.h"

#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <string>
#include <vector>

using namespace engine;

namespace board::goodssheets {

namespace {

constexpr int kTypesInSheet = 2;

struct Loaded {
    std::vector<std::string> stems;
};

}   // namespace

void loadFor(int tileType) {
    const std::string stem = "goods-" + std::to_string(tileType - (tileType - 1) % kTypesInSheet);
    const std::string sheet = stem + ".plist";
    if (spriteFrames().isLoaded(sheet) || files().fullPath(sheet).empty()) return;
    if (spriteFrames().addSheet(sheet)) Single<Loaded>::get()->stems.push_back(stem);
}

void unload() {
    Loaded* loaded = Single<Loaded>::peek();
    if (!loaded) return;
    for (const std::string& stem : loaded->stems) {
        spriteFrames().removeSheet(stem + ".plist");
        textures().remove(stem + ".webp");
    }
    loaded->stems.clear();
}

}   // namespace board::goodssheets
