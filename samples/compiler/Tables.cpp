#include "samples/compiler/Tables.h"

#include "samples/compiler/media/Program.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <set>
#include <sstream>

namespace samples {

namespace {

constexpr std::string_view kMessage = "# message: ", kFor = "# for: ", kCells = "$cells(", kBytes = "$bytes(";

std::string lineAt(const std::string& text, int line) {
    size_t begin = 0;
    while (line-- > 1 && begin < text.size()) begin = std::min(text.find('\n', begin), text.size() - 1) + 1;
    return text.substr(begin, text.find('\n', begin) - begin);
}

int linesIn(std::string_view text) {
    return int(std::ranges::count(text, '\n'));
}

// The end of the quoted text that begins here, behind its closing quote.
size_t skipText(const std::string& text, size_t at) {
    char quote = text[at++];
    while (at < text.size() && text[at] != quote && text[at] != '\n') at += text[at] == '\\' ? 2 : 1;
    return std::min(at + 1, text.size());
}

class TableCompiler {
public:
    TableCompiler(const std::string& file, const std::string& project) : _file(file), _project(project) {}

    std::string compile(const std::string& type, const std::string& text) {
        std::string table = expand(text, 1);
        return encode(type, _file.ends_with(".fsm.txt") ? leaveEveryState(table) : table, 1);
    }

    [[noreturn]] void fail(int line, const std::string& wrong) const {
        throw SourceError({std::make_shared<const std::string>(_file), line}, wrong);
    }

private:
    // Replaces comments and macros, and keeps the line breaks, so that complaints name the right line.
    std::string expand(const std::string& text, int line) {
        std::string result;
        for (size_t at = 0; at < text.size();) {
            size_t begin = at;
            if (text[at] == '"' || text[at] == '\'') {
                at = skipText(text, at);
                result += text.substr(begin, at - begin);
            } else if (text[at] == '#' || text.compare(at, 2, "//") == 0) {
                at = std::min(text.find('\n', at), text.size());
            } else if (text.compare(at, kCells.size(), kCells) == 0) {
                size_t end = text.find(')', at);
                if (end == std::string::npos) fail(line + linesIn(result), "')' is missing");
                result += cells(text.substr(at + kCells.size(), end - at - kCells.size()), line + linesIn(result));
                at = end + 1;
            } else if (text.compare(at, kBytes.size(), kBytes) == 0) {
                result += packedBytes(text, at, line + linesIn(result));
            } else {
                result += text[at++];
            }
        }
        return result;
    }

    // "60, 87, 96, 123": the first and the last corner.
    std::string cells(std::string corners, int line) const {
        std::ranges::replace(corners, ',', ' ');
        std::istringstream numbers(corners);
        int left, top, right, bottom;
        if (!(numbers >> left >> top >> right >> bottom)) fail(line, "$cells wants four numbers");
        std::string list;
        for (int y = top; y <= bottom; ++y) {
            for (int x = left; x <= right; ++x) {
                if ((x + y) % 2 != 0)
                    list += (list.empty() ? "{x: " : ", {x: ") + std::to_string(x) + " y: " + std::to_string(y) + "}";
            }
        }
        return "[" + list + "]";
    }

    // $bytes(TYPE){…} as a text of its packed bytes; moves the position behind it.
    std::string packedBytes(const std::string& text, size_t& at, int line) {
        size_t typeEnd = std::min(text.find(')', at), text.size());
        std::string type = text.substr(at + kBytes.size(), typeEnd - at - kBytes.size());
        size_t begin = std::min(text.find_first_not_of(" \n", typeEnd + 1), text.size());
        if (begin == text.size() || text[begin] != '{') fail(line, "$bytes(TYPE){…} lacks its braces");
        size_t end = begin;
        for (int depth = 0;;) {
            if (end >= text.size()) fail(line, "'}' is missing");
            depth += text[end] == '{' ? 1 : text[end] == '}' ? -1 : 0;
            if (depth == 0) break;
            end = text[end] == '"' || text[end] == '\'' ? skipText(text, end) : end + 1;
        }
        int inside = line + linesIn(std::string_view(text).substr(at, begin + 1 - at));
        std::string bytes = encode(type, expand(text.substr(begin + 1, end - begin - 1), inside), inside);
        int breaks = linesIn(std::string_view(text).substr(at, end + 1 - at));
        at = end + 1;
        return quoted(bytes) + std::string(size_t(breaks), '\n');
    }

    static std::string quoted(const std::string& bytes) {
        std::string text = "\"";
        for (unsigned char byte : bytes) {
            char digits[5];
            std::snprintf(digits, sizeof digits, "\\%03o", unsigned(byte));
            text += digits;
        }
        return text + "\"";
    }

    // Writes a transition from "*" once for each state; the program that runs machines knows no "*".
    static std::string leaveEveryState(std::string text) {
        static const std::string kEvery = "src: \"*\"";
        std::vector<std::string> states;
        for (const Block& block : blocksOf(text, "states ")) {
            size_t name = text.find("name: \"", block.begin);
            if (name < block.end) states.push_back(text.substr(name + 6, skipText(text, name + 6) - name - 6));
        }
        std::vector<Block> transitions = blocksOf(text, "transitions ");
        for (auto block = transitions.rbegin(); block != transitions.rend(); ++block) {
            size_t source = text.find(kEvery, block->begin);
            if (source >= block->end) continue;
            std::string copies;
            for (const std::string& state : states) {
                std::string copy = text.substr(block->begin, block->end - block->begin);
                copies += copy.replace(source - block->begin, kEvery.size(), "src: " + state) + " ";
            }
            text.replace(block->begin, block->end - block->begin, copies);
        }
        return text;
    }

    struct Block {
        size_t begin, end;
    };

    // The outermost "NAME {…}" of a text.
    static std::vector<Block> blocksOf(const std::string& text, const std::string& name) {
        std::vector<Block> blocks;
        size_t begin = std::string::npos;
        int depth = 0;
        for (size_t at = 0; at < text.size();) {
            if (depth == 0 && text.compare(at, name.size(), name) == 0) begin = at;
            if (text[at] == '"' || text[at] == '\'') {
                at = skipText(text, at);
                continue;
            }
            depth += text[at] == '{' ? 1 : text[at] == '}' ? -1 : 0;
            if (text[at++] == '}' && depth == 0 && begin != std::string::npos)
                blocks.push_back({std::exchange(begin, std::string::npos), at});
        }
        return blocks;
    }

    // A map would keep the last one only, and `protoc` says nothing.
    void refuseKeysThatStandTwice(const std::string& text, int firstLine) const {
        constexpr std::string_view kBetweenWords = " \t\r\n:,;[]{}";
        struct Message {
            std::string_view name;
            std::set<std::pair<std::string_view, std::string_view>> entries;   // of its maps: their names and keys
        };
        std::vector<Message> open(1);
        std::string_view last;   // word
        for (size_t at = 0, end = 0; at < text.size(); at = end) {
            end = at + 1;
            if (text[at] == '{') {
                open.push_back({last, {}});
            } else if (text[at] == '}' && open.size() > 1) {
                last = open.back().name;   // of the next one, too, in a list
                open.pop_back();
            } else if (kBetweenWords.find(text[at]) == kBetweenWords.npos) {
                const bool isText = text[at] == '"' || text[at] == '\'';
                end = isText ? skipText(text, at) : std::min(text.find_first_of(kBetweenWords, at), text.size());
                const std::string_view word = std::string_view(text).substr(at, end - at);
                const std::string_view key = isText ? word.substr(1, word.size() - 2) : word;   // 'a' is "a"
                if (last == "key" && open.size() > 1 &&
                    !open[open.size() - 2].entries.emplace(open.back().name, key).second)
                    fail(firstLine + linesIn(std::string_view(text).substr(0, at)),
                         std::string(word) + " stands here twice");
                last = word;
            }
        }
    }

    std::string encode(const std::string& type, const std::string& text, int firstLine) const {
        refuseKeysThatStandTwice(text, firstLine);
        std::vector<std::string> command{"protoc", "--proto_path=" + _project, "--encode=" + type};
        std::ranges::copy(schemasOf(type, firstLine), std::back_inserter(command));
        try {
            return runProgram(command, text);
        } catch (const std::runtime_error& error) {
            // "input:LINE:COLUMN: what is wrong"
            std::string_view complaint = error.what();
            size_t begin = complaint.find("input:");
            int line = 0;
            if (begin == std::string_view::npos) fail(firstLine, std::string(complaint));
            complaint.remove_prefix(begin + 6);
            std::from_chars(complaint.data(), complaint.data() + complaint.size(), line);
            size_t text = complaint.find(": ") + 2;
            fail(firstLine - 1 + line, std::string(complaint.substr(text, complaint.find('\n') - text)));
        }
    }

    std::vector<std::string> schemasOf(const std::string& type, int line) const {
        std::string package = "\npackage " + type.substr(0, type.rfind('.')) + ";";
        std::vector<std::string> schemas;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(_project + "/game")) {
            if (entry.path().extension() == ".proto" && readFile(entry.path()).find(package) != std::string::npos)
                schemas.push_back(entry.path());
        }
        if (schemas.empty()) fail(line, "no schema knows \"" + type + "\"");
        return schemas;
    }

    const std::string& _file;
    const std::string& _project;
};

}   // namespace

std::map<std::string, std::string> compileTable(const std::string& file, const std::string& project) {
    TableCompiler compiler(file, project);
    std::string text = readFile(file), type = lineAt(text, 1), loop = lineAt(text, 2);
    if (!type.starts_with(kMessage)) compiler.fail(1, "the first line must be \"# message: PACKAGE.NAME\"");
    type.erase(0, kMessage.size());

    std::vector<Variables> rows{{}};
    if (loop.starts_with(kFor)) rows = rowsOfLoop(parseSource("\n" + loop.substr(kFor.size()), file));

    std::map<std::string, std::string> tables;
    std::string name = std::filesystem::path(file).stem();   // "NAME.pb" of "NAME.pb.txt"
    for (const Variables& row : rows)
        tables[replaceVariables(name, row)] = compiler.compile(type, replaceVariables(text, row));
    return tables;
}

Place placeOfKey(const std::string& file, const std::string& key) {
    const std::string source = readFile(file);
    const size_t at = source.find("key: \"" + key + "\"");
    return {std::make_shared<const std::string>(file),
            at == std::string::npos ? 1 : 1 + linesIn(std::string_view(source).substr(0, at))};
}

}   // namespace samples
