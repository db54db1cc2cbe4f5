#include "kits/sound/Bank.h"

#include "engine/base/Json.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>

namespace sound {

namespace {

using engine::Json;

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

std::optional<Bank::Event> readEvent(const Json& source) {
    Bank::Event event;
    std::optional<Bus> bus;
    if (source.has("play")) {
        const std::string& file = source["play"].toText();
        if (file.empty() || file.find('/') != std::string::npos) return {};
        bus = readBus(source["bus"]);
        event.media = std::make_shared<Media>();
        event.media->file = file;
        event.loop = source["loop"].toBool();
        event.volume = source.has("volume") ? std::clamp(source["volume"].toFloat(), 0.f, 1.f) : 1;
    } else if (source.has("stop")) {
        event.action = Bank::Action::stop;
        event.stopped = uint32_t(std::clamp<int64_t>(source["stop"].toInt64(), 0, UINT32_MAX));
        return event;
    } else if (source.has("mute")) {
        event.action = Bank::Action::mute;
        bus = readBus(source["mute"]);
    } else {
        event.action = Bank::Action::unmute;
        bus = readBus(source["unmute"]);
    }
    if (!bus) return {};
    event.bus = *bus;
    return event;
}

}   // namespace

std::shared_ptr<Bank> Bank::parse(std::string_view text, const std::string& folder) {
    const Json source = Json::parse(text);
    if (!source["events"].isObject()) return nullptr;
    auto bank = std::make_shared<Bank>();
    std::map<std::string, std::shared_ptr<Media>> media;   // two events may share a file
    for (const auto& [key, value] : source["events"].toObject()) {
        const auto id = readNumber(key);
        auto event = readEvent(value);
        if (!id || !event) continue;
        if (event->media) {
            auto& shared = media[event->media->file];
            if (!shared) {
                shared = event->media;
                shared->file = folder + shared->file;
            }
            event->media = shared;
        }
        bank->events.emplace(*id, std::move(*event));
    }
    return bank;
}

}   // namespace sound
