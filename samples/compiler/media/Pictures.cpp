#include "samples/compiler/media/Pictures.h"

#include "samples/compiler/media/Palette.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>

namespace samples {

namespace {

// What goods stand in or on, such as a crate: "goods_crate_back" is drawn behind them, "goods_crate" before them.
struct Holder {
    std::string name;
    Color color;
    std::vector<Area> places;   // middle and foot, counted from the lower left corner
};

using Holders = std::map<char32_t, Holder>;   // by what stands in them

int firstTypeOf(const Value::Member& run) {
    int type = 0;
    const char *begin = run.name.data(), *end = begin + run.name.size();
    if (std::from_chars(begin, end, type).ptr != end || type < 1)
        run.value.fail("\"" + run.name + "\" is no type of goods");
    return type;
}

std::vector<Area> readPlaces(const Value& source) {
    std::vector<Area> places;
    for (const Value& place : source.items()) {
        const auto& sides = place.items();
        if (sides.size() != 4) place.fail("a place is [middle, foot, width, height]");
        places.push_back({sides[0].asInt(), sides[1].asInt(), sides[2].asInt(), sides[3].asInt()});
    }
    return places;
}

Holders readHolders(const Value& source) {
    Holders holders;
    for (const auto& [name, holder] : source.members()) {
        const std::vector<Area> places = readPlaces(holder.at("places"));
        for (const auto& [color, goods] : holder.at("goods").members()) {
            const auto found = findColor(color);
            if (!found) goods.fail("\"" + color + "\" is no colour");
            for (char32_t emoji : emojiIn(goods.asText()))
                if (!holders.emplace(emoji, Holder{name, *found, places}).second)
                    goods.fail("one of these has another place already");
        }
    }
    return holders;
}

// As large as the place allows, with its foot on the ground: pictures of the font have borders.
Recipe::Layer putInto(const Area& place, char32_t emoji, const Workshop& workshop) {
    const Picture thing = workshop.emoji.draw(emoji);
    const Area seen = thing.visible();
    const double scale = std::min(double(place.width) / seen.width, double(place.height) / seen.height);
    Recipe::Layer layer;
    layer.recipe.emoji = emoji;
    layer.recipe.width = int(std::lround(thing.width() * scale));
    layer.recipe.height = int(std::lround(thing.height() * scale));
    layer.x = place.x - (seen.x + (seen.width - thing.width()) / 2.0) * scale;
    layer.y = place.y + (seen.y + seen.height - thing.height() / 2.0) * scale;
    return layer;
}

void addShape(Recipe& goods, const std::string& shape, Color color, const Workshop& workshop) {
    if (!workshop.shapes.has(shape)) return;
    Recipe::Layer layer{{}, goods.width / 2.0, goods.height / 2.0};
    layer.recipe.shape = shape;
    layer.recipe.fill = color;
    layer.recipe.width = goods.width;
    layer.recipe.height = goods.height;
    goods.over.push_back(std::move(layer));
}

void addGoods(SheetSource& sheet, int type, const Recipe& goods) {
    std::string stem = "tile" + std::to_string(type);
    Recipe unknown = goods, behind = goods;
    unknown.grey = unknown.asks = true;
    behind.dark = true;
    sheet.pictures.push_back({stem + ".png", goods});
    sheet.pictures.push_back({stem + "_gray.png", std::move(unknown)});
    sheet.pictures.push_back({stem + "_s.png", std::move(behind)});
}

SheetSource& sheetOfType(int type, const std::string& member, std::vector<SheetSource>& sheets) {
    constexpr int kCommonTypes = 20;
    constexpr int kTypesInSheet = 2;   // the game reckons with it
    const int first = type <= kCommonTypes ? 1 : type - (type - 1) % kTypesInSheet;
    const std::string name = member + "-" + std::to_string(first);
    const auto found = std::ranges::find(sheets, name, &SheetSource::name);
    return found != sheets.end() ? *found : sheets.emplace_back(SheetSource{name, {}, member});
}

void readGoods(const Value::Member& member, const Value& table, const Workshop& workshop,
               std::vector<SheetSource>& sheets) {
    const Value& source = member.value;
    const auto& size = source.at("size").items();
    if (size.size() != 2) source.fail("goods have a [width, height]");
    const Holders holders = readHolders(table.at("holders"));
    for (const auto& run : table.at("pictures").members()) {
        int type = firstTypeOf(run);
        for (char32_t emoji : emojiIn(run.value.asText())) {
            const auto holder = holders.find(emoji);
            if (holder == holders.end()) run.value.fail("type " + std::to_string(type) + " has no place to stand");
            if (workshop.emoji.draw(emoji).visible().empty())
                run.value.fail("the emoji font has no picture for type " + std::to_string(type));
            const auto& [name, color, places] = holder->second;
            Recipe goods;
            goods.place = run.value.place();
            goods.width = size[0].asInt();
            goods.height = size[1].asInt();
            addShape(goods, "goods_" + name + "_back", color, workshop);
            for (const Area& place : places) goods.over.push_back(putInto(place, emoji, workshop));
            addShape(goods, "goods_" + name, color, workshop);
            addGoods(sheetOfType(type, member.name, sheets), type, goods);
            ++type;
        }
    }
    for (const auto& drawn : table.at("drawn").members()) {
        const int type = firstTypeOf(drawn);
        addGoods(sheetOfType(type, member.name, sheets), type, readRecipe(drawn.value, workshop));
    }
}

SheetSource readSheet(const Value::Member& member, const Workshop& workshop) {
    SheetSource sheet{member.name, {}};
    for (const auto& picture : member.value.members())
        sheet.pictures.push_back({picture.name, readRecipe(picture.value, workshop)});
    if (sheet.pictures.empty()) {
        Recipe dot;
        dot.place = member.value.place();
        dot.shape = "dot";
        dot.width = dot.height = 16;
        sheet.pictures.push_back({member.name + "_dot.png", std::move(dot)});
    }
    return sheet;
}

}   // namespace

std::vector<SheetSource> readPictures(const Value& source, const Workshop& workshop) {
    std::vector<std::string> tables;
    for (const auto& member : source.members())
        if (const Value* table = member.value.find("use")) tables.push_back(table->asText());

    std::vector<SheetSource> sheets;
    for (const auto& member : source.members()) {
        if (const Value* table = member.value.find("use"))
            readGoods(member, source.at(table->asText()), workshop, sheets);
        else if (std::find(tables.begin(), tables.end(), member.name) == tables.end())
            sheets.push_back(readSheet(member, workshop));
    }
    return sheets;
}

}   // namespace samples
