#include "samples/compiler/media/Pictures.h"

#include "samples/compiler/media/Palette.h"

#include <algorithm>
#include <charconv>
#include <map>

namespace samples {

namespace {

constexpr int kLowBox = 36, kMediumBox = 72, kHighBox = 118;

int firstTypeOf(const Value::Member& run) {
    int type = 0;
    const char *begin = run.name.data(), *end = begin + run.name.size();
    if (std::from_chars(begin, end, type).ptr != end || type < 1)
        run.value.fail("\"" + run.name + "\" is no type of goods");
    return type;
}

std::map<int, int> boxHeights(const Value& table) {
    std::map<int, int> heights;
    for (const Value& type : table.at("low").items()) heights[type.asInt()] = kLowBox;
    for (const Value& type : table.at("high").items()) heights[type.asInt()] = kHighBox;
    return heights;
}

void addGoods(SheetSource& sheet, int type, const Recipe& goods) {
    std::string stem = "tile" + std::to_string(type);
    Recipe unknown = goods, behind = goods;
    unknown.grey = true;
    behind.dark = true;
    sheet.pictures.push_back({stem + ".png", goods});
    sheet.pictures.push_back({stem + "_gray.png", std::move(unknown)});
    sheet.pictures.push_back({stem + "_s.png", std::move(behind)});
}

void readGoods(const Value& source, const Value& table, const Workshop& workshop, SheetSource& sheet) {
    const auto &size = source.at("size").items(), &stands = source.at("stand").items();
    if (size.size() != 2 || stands.empty()) source.fail("goods have a [width, height] and colours of their boxes");
    auto heights = boxHeights(table);
    for (const auto& run : table.at("pictures").members()) {
        int type = firstTypeOf(run);
        for (char32_t emoji : emojiIn(run.value.asText())) {
            if (workshop.emoji.draw(emoji).visible().empty())
                run.value.fail("the emoji font has no picture for type " + std::to_string(type));
            Recipe goods;
            goods.place = run.value.place();
            goods.emoji = emoji;
            goods.width = size[0].asInt();
            goods.height = size[1].asInt();
            goods.stand = readColor(stands[size_t(type) % stands.size()]);
            goods.standHeight = heights.contains(type) ? heights[type] : kMediumBox;
            addGoods(sheet, type, goods);
            ++type;
        }
    }
}

SheetSource readSheet(const Value::Member& member, const Value& root, const Workshop& workshop) {
    SheetSource sheet{member.name, {}};
    if (const Value* table = member.value.find("use")) {
        readGoods(member.value, root.at(table->asText()), workshop, sheet);
        return sheet;
    }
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
    for (const auto& member : source.members())
        if (std::find(tables.begin(), tables.end(), member.name) == tables.end())
            sheets.push_back(readSheet(member, source, workshop));
    return sheets;
}

}   // namespace samples
