/*
 * Reads a bank's JSON text into events that the player can look up by number. parse() goes through
 * the entries, readEvent() makes one event of each, and readMedia() collects its files. Nothing is
 * opened or decoded here: the media only carry paths and start out asleep.
 */
#include "kits/sound/Bank.h"

#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace sound {

namespace {

using engine::Json;

// The whole text must be a number that fits 32 bits: "12a", "-1", an empty text and "4294967296"
// are all refused.
std::optional<uint32_t> readNumber(std::string_view text) {
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

std::optional<Bus> readBus(const Json& source) {
    if (source.toText() == "music") return Bus::music;
    if (source.toText() == "effects") return Bus::effects;
    return {};
}

// One file, or files by the values of a switch. False when any makes no sense.
bool readMedia(const Json& source, const std::string& group, Bank::Event& event) {
    // Without a group the single file is stored under "", the entry mediaFor() falls back on.
    const auto files = group.empty() ? Json::Object{{"", source}} : source.toObject();
    for (const auto& [value, name] : files) {
        const std::string& file = name.toText();
        if (file.empty() || file.find('/') != std::string::npos) return false;
        event.media[value] = std::make_shared<Media>(Media{.file = file});
    }
    event.group = group;
    return !files.empty();
}

std::optional<Bank::Event> readEvent(const Json& source) {
    Bank::Event event;
    std::optional<Bus> bus;
    if (source.has("play")) {
        if (!readMedia(source["play"], source["switch"].toText(), event)) return {};
        bus = readBus(source["bus"]);
        event.loop = source["loop"].toBool();
        event.volume = source.has("volume") ? std::clamp(source["volume"].toFloat(), 0.f, 1.f) : 1;
    } else if (source.has("stop")) {
        event.action = Bank::Action::stop;
        // Clamped while it still has 64 bits, as the cast alone would wrap a number that is too
        // big into another event's. A stop needs no bus, hence the early return.
        event.stopped = uint32_t(std::clamp<int64_t>(source["stop"].toInt64(), 0, UINT32_MAX));
        return event;
    } else if (source.has("mute")) {
        event.action = Bank::Action::mute;
        bus = readBus(source["mute"]);
    } else {
        // An entry with none of the known keys ends up here too, finds no bus and is dropped
        // below.
        event.action = Bank::Action::unmute;
        bus = readBus(source["unmute"]);
    }
    if (!bus) return {};
    event.bus = *bus;
    return event;
}

}   // namespace

std::shared_ptr<Media> Bank::Event::mediaFor(const std::string& value) const {
    auto found = media.find(value);
    if (found == media.end()) found = media.find("");
    return found == media.end() ? nullptr : found->second;
}

std::shared_ptr<Bank> Bank::parse(std::string_view text, const std::string& folder) {
    const Json source = Json::parse(text);
    if (!source["events"].isObject()) return nullptr;
    auto bank = std::make_shared<Bank>();
    std::map<std::string, std::shared_ptr<Media>> known;   // two events may share a file
    for (const auto& [key, value] : source["events"].toObject()) {
        const auto id = readNumber(key);
        auto event = readEvent(value);
        if (!id || !event) continue;
        for (auto& [choice, media] : event->media) {
            // The media from readMedia() know only the bare file name. They are exchanged here for
            // one shared object per name with the full path, so that two events naming the same
            // file also share its state and its decoded data.
            auto& shared = known[media->file];
            if (!shared) shared = std::make_shared<Media>(Media{.file = folder + media->file});
            media = shared;
        }
        // If two keys give the same number, as "7" and "07" do, the first one read stays.
        bank->events.emplace(*id, std::move(*event));
    }
    return bank;
}

}   // namespace sound
