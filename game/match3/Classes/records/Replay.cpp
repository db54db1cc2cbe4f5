// The recorder's notes as bytes and as text, and back. The record: the board's 90 pieces, each list as its count and
// its entries, then the level's state, type and moves; all little-endian.

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/records/CtlUserActRec.h"

#include <algorithm>
#include <charconv>

using namespace engine;

namespace {

// Writes the low byte first: 258 in two bytes becomes 2, 1.
void put(Bytes& bytes, uint32_t value, int size) {
    for (int i = 0; i < size; ++i) bytes.push_back(uint8_t(value >> 8 * i));
}

// Beyond the end are zeros.
uint32_t take(ByteSpan& bytes, int size) {
    // The caller's span moves on with each byte read, so successive calls walk through the record.
    uint32_t value = 0;
    for (int i = 0; i < size && !bytes.empty(); ++i, bytes = bytes.subspan(1))
        value |= uint32_t(bytes.front()) << 8 * i;
    return value;
}

std::string textOf(ByteSpan record) {
    // Numbers are signed, so four bytes of 255 become "-1,". A tail shorter than four bytes is
    // filled with zeros: a record of 5 bytes gives two numbers.
    std::string text;
    while (!record.empty()) text += std::to_string(int32_t(take(record, 4))) + ",";
    return text + ">";
}

Bytes recordOf(std::string_view text) {
    Bytes record;
    // Reading ends at the first ">", so of several records saved in one text only the first is
    // taken.
    while (!text.empty() && text.front() != '>') {
        int64_t number = 0;
        // from_chars accepts no plus sign, hence the skip. What can't be parsed stays 0 and still
        // fills four bytes, which keeps the later fields in place.
        std::from_chars(text.data() + (text.front() == '+'), text.data() + text.size(), number);
        put(record, uint32_t(number), 4);
        // Without a further comma, find gives npos and the minimum removes the whole rest, so the
        // loop ends.
        text.remove_prefix(std::min(text.find(','), text.size() - 1) + 1);
    }
    return record;
}

}   // namespace

int CtlUserActRec::saveFile() {
    if (!_active) return 0;
    Bytes record;
    for (const uint32_t piece : _board) put(record, piece, 4);
    for (int list = 0; list < listCount; ++list) {
        // The count is as wide as the entries, so roomOf must keep each list short enough for its
        // count to fit.
        put(record, uint32_t(_lists[list].size()), widthOf(list));
        for (const uint32_t entry : _lists[list]) put(record, entry, widthOf(list));
    }
    for (const int8_t value : {_levelState, _levelType, _levelMoves}) put(record, uint8_t(value), 1);
    _savedText += textOf(record);
    return 0;
}

int CtlUserActRec::readDataFromString(const std::string& text) {
    if (!_active) return 0;
    if (text.starts_with('#')) return -1;
    readDataFromData(recordOf(text));
    return 0;
}

void CtlUserActRec::readDataFromData(ByteSpan record) {
    // In a level without notes an empty record is read, which zeroes the board and empties the
    // lists.
    if (!_active) record = {};
    for (uint32_t& piece : _board) piece = take(record, 4);
    for (int list = 0; list < listCount; ++list) {
        const size_t count = take(record, widthOf(list));
        _lists[list].clear();
        // The list stays empty if its count exceeds the room, and filling stops when the bytes run
        // out.
        while (count <= roomOf(list) && _lists[list].size() < count && !record.empty())
            _lists[list].push_back(take(record, widthOf(list)));
    }
    _levelState = int8_t(take(record, 1));
    M3GVar::_levelType = int8_t(take(record, 1));
    _levelMoves = int8_t(take(record, 1));
}

int CtlUserActRec::readFile() {
    levelStart();
    if (!_active) return 0;
    const std::string level = std::to_string(M3GVar::_lvId);
    if (!_levelMode) return readDataFromString(files().text("recTxt_" + level + ".txt"));

    const std::string folder = settings().getText("m3ReplayPath", files().getWritablePath() + "levelVideo");
    const Value games = plist::parse(files().text(folder + "/gameVideo_level_" + level + ".plist"));
    // Past the end of the list an empty text is read: the board becomes zeros, the lists empty,
    // and the result is still 0.
    return readDataFromString(++_replayCounter < games.toList().size() ? games.toList()[_replayCounter].toText() : "");
}
