/*
 * Reads JSON files and server replies, both held to the same size limit, and turns price tables
 * into maps and back. A file or reply that fails its check leads to a complaint; a missing file
 * gives null and an impossible price 0, both in silence.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/OutsideData.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"

#include <cmath>
#include <set>

using engine::Json;

namespace ad {

namespace {

constexpr size_t kLargestText = size_t(1) << 20;
constexpr double kHighestPrice = 100000;

struct Complaints : std::set<std::string> {};

}   // namespace

void complain(const std::string& source, const std::string& reason) {
    const std::string line = source + ": " + reason.substr(0, 200);
    // The set holds whole lines, so the same source is logged again when the reason differs.
    if (engine::Single<Complaints>::get()->insert(line).second) engine::log("ads: %s", line.c_str());
}

Json readJsonFile(const std::string& name) {
    if (!engine::files().exists(name)) return {};
    if (engine::files().size(name) > int64_t(kLargestText)) {
        complain(name, "too large");
        return {};
    }
    Json::Error error;
    const Json json = Json::parse(engine::files().text(name), &error);
    if (json.isObject()) return json;
    complain(name, error.reason.empty() ? "no object" : error.reason);
    return {};
}

void fetch(const std::string& address, std::function<void(const std::string&)> take, std::function<void()> failed) {
    const auto answer = [take = std::move(take), failed = std::move(failed)](const engine::HttpResponse& response) {
        if (response.ok && response.code == 200) return take(response.text());
        const std::string& asked = response.request.address;
        // Without the query, requests that differ only in their parameters share one complaint.
        complain(asked.substr(0, asked.find('?')), "no usable reply");
        if (failed) failed();
    };
    engine::http().send({.address = address, .limit = kLargestText}, answer);
}

bool isPrice(double value) {
    // Negative values pass down to -100000. NaN fails, as it compares false.
    return std::abs(value) <= kHighestPrice;
}

Prices toPrices(const Json& object) {
    Prices prices;
    // A bad price keeps its key: {"a": 2.5, "b": 200000} gives a 2.5 and b 0.
    for (const auto& [key, value] : object.toObject()) prices[key] = isPrice(value.toDouble()) ? value.toFloat() : 0;
    return prices;
}

std::string writePrices(const Prices& prices) {
    engine::JsonWriter writer;
    writer.beginObject();
    for (const auto& [key, price] : prices) writer.key(key).value(double(price));
    return writer.endObject().text();
}

}   // namespace ad
