#include "game/match3/Classes/tutorial/Sheets.h"

#include "engine/files/Files.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/zyr_utils/texts/Lists.h"

namespace m3::sheet {

std::vector<engine::Json> rows(const std::string& name) {
    const engine::Json file = engine::Json::parse(engine::files().text(M3GVar::variantFile(name, ".json")));
    std::vector<engine::Json> rows;
    for (const auto& [label, row] : file["main_sheet"].toObject()) rows.push_back(row);
    return rows;
}

int number(const std::string& text) {
    return engine::Value(text).toInt();
}

std::vector<int> numbers(const engine::Json& text, const std::string& separator) {
    std::vector<std::string> pieces;
    zyrutils::splitString(text.toText(), pieces, separator);
    std::vector<int> numbers;
    for (const std::string& piece : pieces) numbers.push_back(number(piece));
    return numbers;
}

}   // namespace m3::sheet
