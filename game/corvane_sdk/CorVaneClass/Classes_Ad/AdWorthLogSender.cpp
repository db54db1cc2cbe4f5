/*
 * Turns events of ads, levels and the app into JSON records, one log line each. The handlers
 * choose a kind and its fields, and `write` adds the kind's number and drops the record when log
 * mode is off. Only the country handler keeps something, the last country in the settings.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdWorthLogSender.h"

#include "engine/base/Json.h"
#include "engine/files/Settings.h"
#include "game/corvane_sdk/CorVaneClass/AdSource/AdSourceUtils.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

using engine::Json;

namespace ad {

namespace {

constexpr std::string_view kLastCountry = "adwls_w12";

// The values are written out as "id", counting from 2: `load` is 4, `pause` is 10. A kind inserted
// in the middle would renumber those after it.
enum class Record { country = 2, levelStart, load, show, click, source, shouldShow, resume, pause };

void write(Record kind, Json::Object fields = {}) {
    if (!CorvaneTool::IsLogMode()) return;
    fields["id"] = int(kind);
    // The record goes in as an argument, so a percent sign in an error message isn't taken for a
    // format.
    CorvaneTool::AdLog("%s", Json(std::move(fields)).write().c_str());
}

}   // namespace

void AdWorthLogSender::onAdWorthCountryGot(const std::string& country) {
    // An empty country passes this check each time and is written again.
    if (!country.empty() && engine::settings().getText(kLastCountry) == country) return;
    // Stored even with log mode off, so that change won't appear if logging is turned on later.
    engine::settings().setText(kLastCountry, country);
    write(Record::country, {{"country", country}});
}

void AdWorthLogSender::onLevelStart(int level) {
    write(Record::levelStart, {{"level_id", level}});
}

void AdWorthLogSender::onAdLoadSuccessed(const std::string& adId) {
    write(Record::load, {{"ad_id", adId}, {"result", 1}});
}

void AdWorthLogSender::onAdLoadFailed(const std::string& adId, bool isNoFill, const std::string& message) {
    // "result" is 1 for loaded, 2 for no fill and 3 for other failures; only 3 carries the
    // message.
    if (isNoFill)
        write(Record::load, {{"ad_id", adId}, {"result", 2}});
    else
        write(Record::load, {{"ad_id", adId}, {"result", 3}, {"err_msg", message}});
}

void AdWorthLogSender::onAdShow(const std::string& adId) {
    write(Record::show, {{"ad_id", adId}});
}

void AdWorthLogSender::onAdClicked(const std::string& adId) {
    write(Record::click, {{"ad_id", adId}});
}

void AdWorthLogSender::onAdSourceGot(const adsource::Source& source) {
    write(Record::source, {{"api", ""},
                           {"channel", source.channel},
                           {"sub_channel_from", source.subChannelFrom},
                           {"sub_channel_creative", source.subChannelCreative},
                           {"country", source.country},
                           {"price", double(source.price)},
                           {"info", ""}});
}

void AdWorthLogSender::onAdShouldShow_Banner() {
    // Counts from 1, unlike AdShowType: banner is 1 here and interstitial 2.
    write(Record::shouldShow, {{"ad_type", 1}});
}

void AdWorthLogSender::onAdShouldShow_Interstitial() {
    write(Record::shouldShow, {{"ad_type", 2}});
}

void AdWorthLogSender::onAppResume() {
    write(Record::resume);
}

void AdWorthLogSender::onAppPause() {
    write(Record::pause);
}

}   // namespace ad
