#include "samples/compiler/Levels.h"

#include "game/merge6/Classes/merge6/state/Round1.h"

#include <algorithm>
#include <iterator>

namespace samples {

namespace {

// The level file is a picture of the board, one number for each place of a grid, from the top.
constexpr int kColumns = 60, kTop = 129;
constexpr int kShelfHeight = 13, kLowestShelf = 20;
constexpr int kUsualRows = 4;   // fewer stand in the middle of the place that these take
constexpr int kMostRows = 5;    // they reach the clock

struct Shelf {
    char sign;
    int cell, width;   // its number in the picture, and the places that it takes
};
constexpr Shelf kShelves[] = {{'3', 2, 20}, {'<', 3, kColumns}, {'>', 4, kColumns}, {'1', 5, 20},
                              {'4', 6, 26}, {'5', 7, 32},       {' ', 0, 20}};

constexpr std::string_view kNumbers[] = {"limitTimeSec",     "emptyCount", "goodsCount",          "chainCount",
                                         "coinsCount",       "glassCount", "countDownShelfCount", "lockShelfCount",
                                         "unknowGoodsCount", "tntTime"};

// One line of the picture, with the shelves in its middle.
std::vector<int> drawRow(const Value& row) {
    std::vector<int> cells;
    for (const char sign : row.asText()) {
        const Shelf* shelf = std::ranges::find(kShelves, sign, &Shelf::sign);
        if (shelf == std::end(kShelves)) row.fail(std::string("no shelf is written as ") + sign);
        cells.push_back(shelf->cell);
        cells.resize(cells.size() + size_t(shelf->width - 1));
    }
    if (std::ranges::count(cells, 0) == std::ssize(cells)) row.fail("a row needs a shelf");
    if (cells.size() > kColumns) row.fail("the row is wider than the board");
    cells.insert(cells.begin(), (kColumns - cells.size()) / 2, 0);
    return cells;
}

std::string drawShelves(const Value& shelves) {
    const int rows = int(shelves.items().size());
    if (rows < 1 || rows > kMostRows) shelves.fail("a level has 1 to " + std::to_string(kMostRows) + " rows");
    int y = kLowestShelf + std::max(kUsualRows - rows, 0) * kShelfHeight / 2 + (rows - 1) * kShelfHeight;
    std::vector<int> cells;
    for (const Value& row : shelves.items()) {
        cells.resize(size_t((kTop - y) * kColumns));
        std::ranges::copy(drawRow(row), std::back_inserter(cells));
        y -= kShelfHeight;
    }
    while (!cells.back()) cells.pop_back();
    std::string text;
    for (const int cell : cells) text += (text.empty() ? "" : ",") + std::to_string(cell);
    return text;
}

std::string compileLevel(const Value& row) {
    const std::string picture = drawShelves(row.at("shelves"));
    if (row.at("goodsCount").asInt() < 1) row.fail("a level without goods is won at once");
    if (row.at("limitTimeSec").asInt() < 1) row.fail("a level without time is lost at once");
    std::string properties;
    for (const auto& [name, value] : row.members()) {
        if (name == "shelves") continue;
        if (std::ranges::find(kNumbers, name) == std::end(kNumbers)) value.fail("a level has no \"" + name + "\"");
        properties += (properties.empty() ? "" : ",") + ("{\"name\":\"" + name) +
                      "\",\"value\":" + std::to_string(value.asInt()) + "}";
    }
    return "{\"layers\":[{\"data\":[" + picture + "],\"name\":\"shelves\",\"properties\":[" + properties + "]}]}";
}

// A first tale's level that is cleared before its goal is reached tells the tale nothing.
void checkGoal(const std::string& name, const Value& row) {
    for (int i = 0; i < merge6::round1::kLastSingleLevel; ++i) {
        const int goal = merge6::round1::kFirstGoals[i];
        if (name == "CG_level" + std::to_string(i + 1) && row.at("goodsCount").asInt() < goal)
            row.fail("\"" + name + "\" needs a goodsCount of " + std::to_string(goal) + " or more");
    }
}

// "level####" and 12: "level0012".
std::string withNumber(std::string name, int number) {
    const size_t start = name.find('#'), end = name.find_last_of('#') + 1;
    std::string digits = std::to_string(number);
    if (digits.size() < end - start) digits.insert(0, end - start - digits.size(), '0');
    return name.replace(start, end - start, digits);
}

}   // namespace

std::map<std::string, std::string> compileLevels(const Value& source) {
    std::map<std::string, std::string> files;
    for (const auto& [name, row] : source.members())
        if (!row.find("for")) {
            files[name + ".json"] = compileLevel(row);
            checkGoal(name, row);
        }

    const std::map<std::string, std::string> own = files;
    for (const auto& [name, row] : source.members()) {
        const Value* range = row.find("for");
        if (!range) continue;
        if (name.find('#') == name.npos) row.fail("\"" + name + "\" needs a # for its number");
        if (range->items().size() != 2) range->fail("a first and a last number are expected");
        const std::vector<Value>& models = row.at("like").items();
        if (models.empty()) row.fail("no level is named to be like");
        const int first = range->items()[0].asInt(), last = range->items()[1].asInt();
        for (int number = first; number <= last; ++number) {
            const Value& model = models[size_t(number - first) % models.size()];
            const auto file = own.find(model.asText() + ".json");
            if (file == own.end()) model.fail("there is no level \"" + model.asText() + "\"");
            checkGoal(withNumber(name, number), source.at(model.asText()));
            if (!files.emplace(withNumber(name, number) + ".json", file->second).second)
                row.fail("there is another level \"" + withNumber(name, number) + "\"");
        }
    }
    return files;
}

}   // namespace samples
