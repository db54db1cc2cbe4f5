#include "host/Options.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <string_view>

namespace host {
namespace {

template <class Number> bool read(std::string_view text, Number& number) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc{} && stop == end;
}

bool readSize(std::string_view text, Options& options) {
    const auto x = text.find('x');
    return x != text.npos && read(text.substr(0, x), options.width) && read(text.substr(x + 1), options.height) &&
           options.width > 0 && options.height > 0;
}

bool readSeed(std::string_view text, Options& options) {
    return read(text, options.seed.emplace());
}

bool readMemory(std::string_view text, Options& options) {
    return read(text, options.memory.emplace()) && *options.memory > 0;
}

template <std::string Options::*member> bool readWord(std::string_view text, Options& options) {
    options.*member = text;
    return !text.empty();
}

// Kept whole, since the game has a root of its own for relative names.
template <std::string Options::*member> bool readPath(std::string_view text, Options& options) {
    if (text.empty()) return false;
    options.*member = std::filesystem::absolute(text).lexically_normal();
    return true;
}

bool readMatch3(std::string_view text, Options& options) {
    int& level = options.match3.emplace();
    return text.empty() || (read(text, level) && level > 0);
}

bool readLevel(std::string_view text, Options& options) {
    return read(text, options.level.emplace()) && *options.level > 0;
}

bool readItems(std::string_view text, Options& options) {
    options.items = text.empty() ? Options::Items::withShelf : Options::Items::withWand;
    return text.empty() || text == "wand";
}

template <bool Options::*member> bool switchOn(std::string_view, Options& options) {
    return options.*member = true;
}

struct Option {
    const char* name;
    const char* value;   // null for a switch; in brackets when it may be left out
    const char* help;
    bool (*read)(std::string_view value, Options&);
};

constexpr Option kOptions[] = {
    {"--headless", nullptr, "no window, as fast as the machine allows", switchOn<&Options::headless>},
    {"--size", "WxH", "size of the window in pixels", readSize},
    {"--language", "CODE", "such as en, de or pt-BR, instead of the system's", readWord<&Options::language>},
    {"--saves", "FOLDER", "where progress is kept; else --headless and --robot play a new game",
     readPath<&Options::saves>},
    {"--assets", "FOLDER", "the game's compiled resources", readPath<&Options::assets>},
    {"--at-home", nullptr, "begin with the first evening at home *", switchOn<&Options::atHome>},
    {"--skip-stories", nullptr, "begin as if the home's first chapter were over, too *",
     switchOn<&Options::skipStories>},
    {"--level", "N", "go on with this level of the sorting game *", readLevel},
    {"--items", "[wand]", "join the players who get its items from level 20 on *", readItems},
    {"--debug-panel", nullptr, "a button for setting stars, level and task", switchOn<&Options::debugPanel>},
    {"--scene", "NAME", "open one scene file instead of the game", readWord<&Options::scene>},
    {"--replay", "FILE", "show the record of a sorting level instead of the game", readPath<&Options::replay>},
    {"--match3", "[LEVEL]", "play match-3 instead of the game", readMatch3},
    {"--test-scene", nullptr, "open the engine's test scene instead of the game", switchOn<&Options::testScene>},
    {"--ads", "WHICH", "test ads: all (for players), videos, none (for scripts), or a file", readWord<&Options::ads>},
    {"--memory", "MB", "save memory as on a phone that has so much", readMemory},
    {"--seed", "N", "the same luck in each run", readSeed},
    {"--robot", "FILE", "let a script play, then end", readPath<&Options::robot>},
    {"--shots", "FOLDER", "where the script's pictures go (here)", readPath<&Options::shots>},
    {"--time-shots", nullptr, "in their place, tell what a frame costs there", switchOn<&Options::timeShots>},
    {"--proofread", nullptr, "at each shot and tap, try whether all languages fit", switchOn<&Options::proofread>},
};

const Option* find(const std::string& name) {
    for (const Option& option : kOptions) {
        if (option.name == name) return &option;
    }
    return nullptr;
}

}   // namespace

Parsed parseOptions(const std::vector<std::string>& words, Options& options) {
    const size_t count = words.size();
    for (size_t i = 0; i < count; ++i) {
        if (words[i] == "--help") return Parsed::helpWanted;
        const Option* option = find(words[i]);
        if (!option) {
            std::fprintf(stderr, "Unknown option %s; --help lists them all\n", words[i].c_str());
            return Parsed::wrong;
        }
        const char* value = "";
        const bool isOptional = option->value && option->value[0] == '[';
        if (isOptional ? i + 1 < count && words[i + 1][0] != '-' : option->value != nullptr) {
            if (i + 1 == count) {
                std::fprintf(stderr, "%s needs %s\n", option->name, option->value);
                return Parsed::wrong;
            }
            value = words[++i].c_str();
        }
        if (!option->read(value, options)) {
            std::fprintf(stderr, "%s needs %s, not \"%s\"\n", option->name, option->value, value);
            return Parsed::wrong;
        }
    }
    return Parsed::ok;
}

void printHelp(const char* program) {
    std::printf("usage: %s [options]\n", program);
    for (const Option& option : kOptions) {
        const std::string left = std::string(option.name) + (option.value ? std::string(" ") + option.value : "");
        std::printf("  %-18s %s\n", left.c_str(), option.help);
    }
    std::puts("* This stays in the saves for good. To try it out, name a new folder with --saves.");
}

}   // namespace host
