/*
 * Sums up count and worth of shown ads per ad type and writes the sums to one settings text after
 * each change, from which the constructor restores them. Building the report empties the sums, so
 * a second call without new shows returns an empty map.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/ShowsSinceReport.h"

#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"

namespace ad::event {

namespace {

// Entries are separated by "," and each reads type_count_worth: "2_3_0.125" is three shows of type
// 2, worth 0.125 together.
constexpr std::string_view kSaved = "adwedu_adshow_info_in_mins";

void _appendAdShowInfo(std::string& list, const std::string& part) {
    list += list.empty() ? part : ';' + part;
}

}   // namespace

ShowsSinceReport::ShowsSinceReport() {
    for (const std::string& entry : string2Vector<std::string>(engine::settings().getText(kSaved), ',')) {
        const std::vector<std::string> parts = string2Vector<std::string>(entry, '_');
        // An entry without exactly three parts, or with a type outside 0 to AdType_Unknown, is
        // dropped and the others are still read.
        if (parts.size() != 3) continue;
        const int type = string_to_type<int>(parts[0]);
        if (type < 0 || type > AdType_Unknown) continue;
        _byType[type] = {string_to_type<int>(parts[1]), string_to_type<float>(parts[2])};
    }
}

void ShowsSinceReport::addAdShowInfoInMins(AdType type, float worth) {
    ++_byType[type].count;
    _byType[type].worth += worth;
    save();
}

int ShowsSinceReport::count() const {
    int sum = 0;
    for (const auto& [type, shows] : _byType) sum += shows.count;
    return sum;
}

std::map<std::string, std::string> ShowsSinceReport::getAdShowInfoInMins() {
    std::map<std::string, std::string> report;
    // Types whose names begin with the same letter share three lists. The map runs by ascending
    // type and each pass adds to all three, so positions match: types 1 and 4 with 3 and 2 shows
    // give "1;4" and "3;2".
    for (const auto& [type, shows] : _byType) {
        const std::string prefix = getAdshowTypeString(AdType(type)).substr(0, 1);
        _appendAdShowInfo(report[prefix + "_type"], std::to_string(type));
        _appendAdShowInfo(report[prefix + "_count"], std::to_string(shows.count));
        _appendAdShowInfo(report[prefix + "_value"], formatted("%0.3f", double(shows.worth)));
    }
    // Must come after the loop, which still reads the sums.
    clearAdShowInfoInMins();
    return report;
}

void ShowsSinceReport::clearAdShowInfoInMins() {
    _byType.clear();
    save();
}

void ShowsSinceReport::save() const {
    std::vector<std::string> entries;
    for (const auto& [type, shows] : _byType) {
        // The saved worth has three decimals, while the sum in memory keeps its full precision
        // until the next start.
        entries.push_back(formatted("%d_%d_%0.3f", type, shows.count, double(shows.worth)));
    }
    engine::settings().setText(kSaved, vector2StringNoParen(entries, ','));
}

}   // namespace ad::event
