/*
 * Keeps running totals of shown ads in memory and in the settings. The constructor reads them
 * back, a show adds to the grand total and to that of its ad key, and the whole state is saved
 * before the event counters hear of it. The grand total is stored by itself and isn't summed from
 * the keys.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/worth/AdWorthDataUtils.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/Conversions.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEventDataUtils.h"

using engine::Json;
using engine::settings;

namespace ad {

namespace {

constexpr std::string_view kWorth = "adwdu_213_total", kWorthByKey = "adwdu_213_adType";
constexpr std::string_view kShows = "adwdu_213_total_adShow", kShowsByKey = "adwdu_213_adType_adShow";

}   // namespace

AdWorthDataUtils::AdWorthDataUtils() : _all{settings().getFloat(kWorth), settings().getInt(kShows)} {
    const Json worths = Json::parse(settings().getText(kWorthByKey));
    const Json shows = Json::parse(settings().getText(kShowsByKey));
    // Worths and counts lie in two tables, so a key found in just one of them keeps 0 for the
    // other value.
    for (const auto& [adKey, worth] : worths.toObject()) _byKey[adKey].worth = worth.toFloat();
    for (const auto& [adKey, count] : shows.toObject()) _byKey[adKey].shows = count.toInt();
}

void AdWorthDataUtils::addUserTotalAdWorthForAdType(const std::string& adKey, float worth) {
    // A key's first show creates its entry at zero.
    for (Total* total : {&_all, &_byKey[adKey]}) {
        total->worth += worth;
        ++total->shows;
    }
    save();
    UnityEventManager::GetUnityEventManager()->UnityPurchaseEventCountEcpm(worth);
    event::AdWorthEventDataUtils::getInstance()->addUserOldTotalAdWorthNum(worth);
    event::AdWorthEventDataUtils::getInstance()->countAdshowNumForEvent();
}

AdWorthDataUtils::Total AdWorthDataUtils::totalOf(const std::string& adKey) const {
    // find() instead of an index, so that a question about an unknown key adds no entry to be
    // saved.
    const auto found = _byKey.find(adKey);
    return found == _byKey.end() ? Total() : found->second;
}

void AdWorthDataUtils::save() const {
    Json::Object worths, shows;
    for (const auto& [adKey, total] : _byKey) {
        worths[adKey] = double(total.worth);
        shows[adKey] = total.shows;
    }
    settings().setText(kWorthByKey, Json(std::move(worths)).write());
    settings().setText(kShowsByKey, Json(std::move(shows)).write());
    settings().setFloat(kWorth, _all.worth);
    settings().setInt(kShows, _all.shows);
}

}   // namespace ad
