#include "game/merge6/Classes/merge6/board/GoodsSheets.h"

#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <set>
#include <string>

using namespace engine;

namespace board::goodssheets {

namespace {

constexpr int kTypesInSheet = 2;

// Of the open level: loaded, or on their way.
struct Wanted {
    std::set<std::string> stems;
};

// Notes that the level wants this type's sheet, and answers its stem. "" when it is here already, or there is none.
std::string want(int tileType) {
    const std::string stem = "goods-" + std::to_string(tileType - (tileType - 1) % kTypesInSheet);
    const std::string sheet = stem + ".plist";
    if (spriteFrames().isLoaded(sheet) || files().fullPath(sheet).empty()) return "";
    Single<Wanted>::get()->stems.insert(stem);
    return stem;
}

}   // namespace

void prepareFor(int tileType) {
    const std::string stem = want(tileType);
    if (stem.empty()) return;
    textures().addImageAsync(stem + ".webp", [stem](Texture* texture) {
        if (texture && !Single<Wanted>::get()->stems.contains(stem)) textures().remove(texture);   // the level has gone
    });
}

void loadFor(int tileType) {
    const std::string stem = want(tileType);
    if (!stem.empty()) spriteFrames().addSheet(stem + ".plist");
}

void unload() {
    Wanted* wanted = Single<Wanted>::peek();
    if (!wanted) return;
    for (const std::string& stem : wanted->stems) {
        spriteFrames().removeSheet(stem + ".plist");
        textures().remove(stem + ".webp");
    }
    wanted->stems.clear();
}

}   // namespace board::goodssheets
