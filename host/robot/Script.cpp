#include "host/robot/Script.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string_view>

namespace robot {
namespace {

constexpr std::string_view kBlanks = " \t\r";
constexpr int kDeepest = 16;   // scripts in each other

std::vector<std::string> split(std::string_view text) {
    std::vector<std::string> words;
    for (size_t at = text.find_first_not_of(kBlanks); at < text.size(); at = text.find_first_not_of(kBlanks, at)) {
        const bool quoted = text[at] == '"';
        const size_t begin = at + quoted;
        const size_t end = std::min(quoted ? text.find('"', begin) : text.find_first_of(kBlanks, begin), text.size());
        words.emplace_back(text.substr(begin, end - begin));
        at = end + quoted;
        if (at >= text.size()) break;
    }
    return words;
}

std::string trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
    return std::string(text.substr(0, text.find_last_not_of(kBlanks) + 1));
}

bool refuse(const Line& line, const char* reason) {
    std::fprintf(stderr, "%s:%d: %s\n  %s\n", line.file.c_str(), line.number, line.text.c_str(), reason);
    return false;
}

bool addFile(const std::string& file, int depth, Script& script);

bool addOtherScript(const Line& line, int depth, Script& script) {
    const int times = line.words.size() == 3 ? std::atoi(line.words[2].c_str()) : line.words.size() == 2;
    if (times < 1) return refuse(line, "do needs a file, and may have a number of times");
    if (depth == kDeepest) return refuse(line, "scripts do each other in a circle");
    const std::string file = std::filesystem::path(line.file).replace_filename(line.words[1]).lexically_normal();
    for (int i = 0; i < times; ++i)
        if (!addFile(file, depth + 1, script)) return false;
    return true;
}

bool addFile(const std::string& file, int depth, Script& script) {
    std::ifstream stream(file);
    if (!stream) {
        std::fprintf(stderr, "%s: can't be read\n", file.c_str());
        return false;
    }
    int number = 0;
    for (std::string text; std::getline(stream, text);) {
        const Line line{file, ++number, trimmed(text), split(text)};
        if (line.text.empty() || line.text.front() == '#') continue;
        if (line.words.front() != "do")
            script.push_back(line);
        else if (!addOtherScript(line, depth, script))
            return false;
    }
    return true;
}

}   // namespace

std::optional<Script> readScript(const std::string& file) {
    Script script;
    if (!addFile(file, 0, script)) return std::nullopt;
    return script;
}

std::vector<Launch> launchesOf(const Script& script) {
    std::vector<Launch> launches(1);
    for (const Line& line : script) {
        const std::string& step = line.words.front();
        if (step != "restart") launches.back().script.push_back(line);
        if (step == "restart" || step == "kill") launches.push_back({{line.words.begin() + 1, line.words.end()}, {}});
    }
    return launches;
}

}   // namespace robot
