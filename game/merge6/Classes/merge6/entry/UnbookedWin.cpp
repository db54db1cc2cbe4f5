#include "game/merge6/Classes/merge6/entry/UnbookedWin.h"

#include "engine/files/Settings.h"
#include "game/zyr_utils/texts/Lists.h"

#include <string>
#include <vector>

using engine::settings;

namespace merge6 {

namespace {

constexpr const char* kKey = "merge6_unbookedWin";   // "level,type,isBoardCleared"

}   // namespace

void UnbookedWin::note() const {
    settings().setText(kKey, std::to_string(level) + "," + std::to_string(type) + "," + (isBoardCleared ? "1" : "0"));
}

void UnbookedWin::forget() {
    settings().remove(kKey);
}

std::optional<UnbookedWin> UnbookedWin::find() {
    std::vector<int> fields = zyrutils::parseAsIntList(settings().getText(kKey));
    fields.resize(3);
    if (fields[0] == 0) return {};
    return UnbookedWin{GameType(fields[1]), fields[0], fields[2] != 0};
}

}   // namespace merge6
