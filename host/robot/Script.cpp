#include "host/robot/Script.h"

namespace robot {
namespace {

constexpr std::string_view kBlanks = " \t\r";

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

}   // namespace

std::vector<Line> parseScript(std::string_view text) {
    std::vector<Line> lines;
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
        line = line.substr(0, line.find_last_not_of(kBlanks) + 1);
        if (!line.empty() && line.front() != '#') lines.push_back({number, std::string(line), split(line)});
    }
    return lines;
}

}   // namespace robot
