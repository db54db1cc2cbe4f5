/*
 * Turns the JSON description into the answers AdLayer works with, filling in defaults where it
 * says nothing. It is read anew at each call, so a changed description counts from the next
 * question on.
 */
#include "kits/java/ads/AdNetwork.h"

using engine::Json;

namespace javaside {

namespace {

// In the order of Format, whose value is the index.
constexpr const char* kFormats[] = {"banner", "interstitial", "video", "unknown"};

}   // namespace

// The hundreds decide: 403 / 100 is 4, a banner, while 1234 gives 12 and is unknown.
AdNetwork::Format AdNetwork::formatOf(int adType) {
    switch (adType / 100) {
    case 1:
    case 5: return Format::interstitial;
    case 3: return Format::video;
    case 4: return Format::banner;
    default: return Format::unknown;
    }
}

AdNetwork::Consent AdNetwork::consent() const {
    const std::string& name = description["consent"].toText();
    if (name.empty() || name == "given") return Consent::given;
    if (name == "asked") return Consent::asked;
    // Any other word, a misspelt one too, counts as refused.
    return name == "unreachable" ? Consent::unreachable : Consent::refused;
}

float AdNetwork::seconds() const {
    return description.has("seconds") ? description["seconds"].toFloat() : 3;
}

AdNetwork::Unit AdNetwork::unit(const std::string& adKey, Format format) const {
    Unit unit;
    const Json& units = description["units"];
    // Later entries overwrite only the fields they name. In the header's example a banner "in1"
    // gets delay 0.5, no fill and price 8.
    for (const Json& said : {units["all"], units[kFormats[size_t(format)]], units[adKey]}) {
        if (said.has("fill")) unit.fill = said["fill"].toBool();
        if (said.has("answers")) unit.answers = said["answers"].toBool();
        if (said.has("opens")) unit.opens = said["opens"].toBool();
        if (said.has("delay")) unit.delay = said["delay"].toFloat();
        if (said.has("price")) unit.price = said["price"].toFloat();
        if (said.has("priceKey")) unit.priceKey = said["priceKey"].toText();
    }
    if (format == Format::unknown) unit.fill = false;
    return unit;
}

}   // namespace javaside
