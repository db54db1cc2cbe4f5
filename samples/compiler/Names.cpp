#include "samples/compiler/Names.h"

#include <algorithm>
#include <filesystem>

namespace samples {

int SceneNames::sequence(std::string_view name) const {
    auto found = std::ranges::find(sequences, name);
    return found != sequences.end() ? int(found - sequences.begin()) : -1;
}

int SceneNames::sequence(const Value& name) const {
    int id = sequence(std::string_view(name.asText()));
    if (id < 0) name.fail("there is no sequence \"" + name.asText() + "\"");
    return id;
}

const std::string& Names::sheetOf(const Value& frame) const {
    auto found = sheets.find(frame.asText());
    if (found == sheets.end()) frame.fail("no sheet holds a frame \"" + frame.asText() + "\"");
    return found->second;
}

const std::string& Names::file(const Value& name) const {
    auto found = files.find(name.asText());
    if (found == files.end()) name.fail("there is no file \"" + name.asText() + "\"");
    return *found;
}

const SceneNames& Names::scene(const Value& name) const {
    auto found = scenes.find(std::filesystem::path(name.asText()).stem().string());
    if (found == scenes.end()) name.fail("there is no scene \"" + name.asText() + "\"");
    return found->second;
}

const std::string& Names::soundEvent(const Value& event, const Value& bank) const {
    auto found = events.find(bank.asText());
    if (found == events.end()) bank.fail("there is no sound bank \"" + bank.asText() + "\"");
    if (!found->second.contains(event.asText()))
        event.fail("bank \"" + bank.asText() + "\" has no event \"" + event.asText() + "\"");
    return event.asText();
}

}   // namespace samples
