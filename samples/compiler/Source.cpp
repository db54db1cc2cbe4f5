#include "samples/compiler/Source.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <limits>

namespace samples {

namespace {

const char* const kKindNames[] = {"nothing", "true or false", "a number", "a text", "a list", "an object"};

bool isLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

// The value of this text, once for each value of its "for", or once as it stands.
std::vector<Value::Member> expand(const std::string& name, const std::string& text, const Place& start);

// A recursive reader over the whole text; it counts lines as it goes.
class Parser {
public:
    Parser(const std::string& text, const Place& start) : _text(text), _file(start.file), _line(start.line) {}

    // A "$name" outside of a text stands for a value that a "for" puts there. While the "for" itself
    // is being looked for it is let through; afterwards it is a mistake.
    Value parse(bool allowVariables) {
        _allowVariables = allowVariables;
        Value value = parseValue();
        skipBlanks();
        if (_at < _text.size()) fail("something follows the end of the source");
        return value;
    }

private:
    Place here() const { return {_file, _line}; }
    [[noreturn]] void fail(const std::string& wrong) const { throw SourceError(here(), wrong); }
    char peek() const { return _at < _text.size() ? _text[_at] : '\0'; }

    void skipBlanks() {
        while (_at < _text.size()) {
            char c = _text[_at];
            if (c == '\n') ++_line;
            if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
                ++_at;
            } else if (_text.compare(_at, 2, "//") == 0) {
                _at = std::min(_text.find('\n', _at), _text.size());
            } else {
                return;
            }
        }
    }

    bool take(char wanted) {
        skipBlanks();
        if (peek() != wanted) return false;
        ++_at;
        return true;
    }

    Value parseValue() {
        skipBlanks();
        Place place = here();
        char c = peek();
        if (c == '{') return parseObject();
        if (c == '[') return parseList();
        if (c == '"') return Value::text(place, parseText());
        if (c == '-' || (c >= '0' && c <= '9')) return parseNumber();
        if (c == '$' && _allowVariables) {
            for (++_at; isLetter(peek());) ++_at;
            return Value(place, Value::Kind::Null);
        }
        if (_at >= _text.size()) fail("the source ends too early");

        size_t end = _at;
        while (end < _text.size() && (isLetter(_text[end]) || _text[end] == '$')) ++end;
        std::string word = _text.substr(_at, std::max<size_t>(end - _at, 1));
        _at += word.size();
        if (word == "true" || word == "false") return Value::boolean(place, word == "true");
        if (word == "null") return Value(place, Value::Kind::Null);
        throw SourceError(place, "a value can't begin with '" + word + "'");
    }

    Value parseObject() {
        Value object(here(), Value::Kind::Object);
        ++_at;
        while (!take('}')) {
            if (!object.members().empty() && !take(',')) fail("',' or '}' is missing");
            skipBlanks();
            if (peek() != '"') fail("a name in quotes is missing");
            Place place = here();
            for (auto& [name, value] : parseMembers()) {
                if (object.find(name)) throw SourceError(place, "\"" + name + "\" stands here twice");
                object.set(name, std::move(value));
            }
        }
        return object;
    }

    // "leaf$n.png": {"for": {"n": [1, 9]}, …} stands for nine members.
    std::vector<Value::Member> parseMembers() {
        const std::string name = parseText();
        if (!take(':')) fail("':' is missing after \"" + name + "\"");
        if (_allowVariables || name.find('$') == name.npos) return {{name, parseValue()}};
        const size_t begin = _at;
        const Place start = here();
        _allowVariables = true;
        parseValue();
        _allowVariables = false;
        return expand(name, _text.substr(begin, _at - begin), start);
    }

    Value parseList() {
        Value list(here(), Value::Kind::List);
        ++_at;
        while (!take(']')) {
            if (!list.items().empty() && !take(',')) fail("',' or ']' is missing");
            list.append(parseValue());
        }
        return list;
    }

    Value parseNumber() {
        double number = 0;
        const char* begin = _text.data() + _at;
        auto [end, error] = std::from_chars(begin, _text.data() + _text.size(), number);
        if (error != std::errc()) fail("this is no number");
        _at += end - begin;
        return Value::number(here(), number);
    }

    std::string parseText() {
        std::string text;
        for (++_at; peek() != '"'; ++_at) {
            if (_at >= _text.size() || peek() == '\n') fail("the text has no closing quote");
            if (peek() == '\\')
                parseEscape(text);
            else
                text += peek();
        }
        ++_at;
        return text;
    }

    void parseEscape(std::string& text) {
        static constexpr std::string_view kLetters = "\"\\/bfnrt", kMeant = "\"\\/\b\f\n\r\t";
        char c = _at + 1 < _text.size() ? _text[++_at] : '\0';
        if (size_t index = kLetters.find(c); index != std::string_view::npos) {
            text += kMeant[index];
            return;
        }
        if (c != 'u') fail("unknown escape in a text");
        unsigned code = parseHex();
        if (code >= 0xD800 && code < 0xDC00 && _text.compare(_at + 1, 2, "\\u") == 0) {
            _at += 2;
            code = 0x10000 + ((code - 0xD800) << 10) + (parseHex() - 0xDC00);
        }
        appendUtf8(text, code);
    }

    // Leaves the position on the last digit.
    unsigned parseHex() {
        unsigned code = 0;
        const char* begin = _text.data() + _at + 1;
        if (_at + 5 > _text.size() || std::from_chars(begin, begin + 4, code, 16).ptr != begin + 4)
            fail("\\u wants four hexadecimal digits");
        _at += 4;
        return code;
    }

    void appendUtf8(std::string& text, unsigned code) const {
        if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) fail("\\u names no character");
        if (code < 0x80) {
            text += char(code);
            return;
        }
        int rest = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        text += char((0xFF00 >> (rest + 1) & 0xFF) | code >> (6 * rest));
        while (rest-- > 0) text += char(0x80 | (code >> (6 * rest) & 0x3F));
    }

    const std::string& _text;
    std::shared_ptr<const std::string> _file;
    size_t _at = 0;
    int _line;
    bool _allowVariables = false;
};

std::vector<Value::Member> expand(const std::string& name, const std::string& text, const Place& start) {
    const Value loose = Parser(text, start).parse(true);
    const Value* loop = loose.isObject() ? loose.find("for") : nullptr;
    if (!loop) return {{name, Parser(text, start).parse(false)}};

    std::vector<Value::Member> copies;
    for (const Variables& row : rowsOfLoop(*loop)) {
        copies.push_back({replaceVariables(name, row), Parser(replaceVariables(text, row), start).parse(false)});
        copies.back().value.remove("for");
    }
    return copies;
}

Place startOf(const std::string& file) {
    return {std::make_shared<const std::string>(file), 1};
}

std::string asReplacement(const Value& value) {
    if (value.isText()) return value.asText();
    if (!value.isNumber()) value.fail("a value of \"for\" is a text or a number");
    char digits[400];   // all of them and no exponent, for tables don't take one in whole numbers
    return {digits, std::to_chars(digits, std::end(digits), value.asNumber(), std::chars_format::fixed).ptr};
}

// {"c": [1, 6]} counts; with several ranges, each value of one goes with each value of the others.
std::vector<Variables> rowsOfRanges(const Value& ranges) {
    std::vector<Variables> rows{{}};
    for (const auto& range : ranges.members()) {
        const auto& ends = range.value.items();
        if (ends.size() != 2) range.value.fail("a range is [first, last]");
        std::vector<Variables> longer;
        for (const Variables& row : rows) {
            for (int i = ends[0].asInt(); i <= ends[1].asInt(); ++i) {
                longer.push_back(row);
                longer.back().emplace_back(range.name, std::to_string(i));
            }
        }
        rows = std::move(longer);
    }
    return rows;
}

void appendJson(std::string& json, const std::string& text) {
    json += '"';
    for (char c : text) {
        if (c == '"' || c == '\\') json += '\\';
        if (c == '\n')
            json += "\\n";
        else if (c == '\t')
            json += "\\t";
        else
            json += c;
    }
    json += '"';
}

void appendJson(std::string& json, const Value& value) {
    const char* separator = "";
    switch (value.kind()) {
    case Value::Kind::Null: json += "null"; break;
    case Value::Kind::Bool: json += value.asBool() ? "true" : "false"; break;
    case Value::Kind::Number: {
        char digits[32];
        json.append(digits, std::to_chars(digits, std::end(digits), value.asNumber()).ptr);
        break;
    }
    case Value::Kind::Text: appendJson(json, value.asText()); break;
    case Value::Kind::List:
        json += '[';
        for (const Value& item : value.items()) {
            json += std::exchange(separator, ",");
            appendJson(json, item);
        }
        json += ']';
        break;
    case Value::Kind::Object:
        json += '{';
        for (const auto& [name, member] : value.members()) {
            json += std::exchange(separator, ",");
            appendJson(json, name);
            json += ':';
            appendJson(json, member);
        }
        json += '}';
        break;
    }
}

}   // namespace

SourceError::SourceError(const Place& place, const std::string& wrong) :
    std::runtime_error((place.file ? *place.file : std::string("?")) + ":" + std::to_string(place.line) + ": " +
                       wrong) {}

Value Value::text(Place place, std::string text) {
    Value value(std::move(place), Kind::Text);
    value._text = std::move(text);
    return value;
}

Value Value::number(Place place, double number) {
    Value value(std::move(place), Kind::Number);
    value._number = number;
    return value;
}

Value Value::boolean(Place place, bool yes) {
    Value value(std::move(place), Kind::Bool);
    value._bool = yes;
    return value;
}

void Value::expect(Kind kind) const {
    if (_kind != kind) fail(std::string(kKindNames[int(kind)]) + " is wanted here, not " + kKindNames[int(_kind)]);
}

bool Value::asBool() const {
    expect(Kind::Bool);
    return _bool;
}

double Value::asNumber() const {
    expect(Kind::Number);
    return _number;
}

int Value::asInt() const {
    double number = asNumber();
    if (std::trunc(number) != number || std::abs(number) > std::numeric_limits<int>::max())
        fail("a whole number is wanted here");
    return int(number);
}

const std::string& Value::asText() const {
    expect(Kind::Text);
    return _text;
}

const std::vector<Value>& Value::items() const {
    expect(Kind::List);
    return _items;
}

const std::vector<Value::Member>& Value::members() const {
    expect(Kind::Object);
    return _members;
}

const Value* Value::find(std::string_view name) const {
    for (const Member& member : members())
        if (member.name == name) return &member.value;
    return nullptr;
}

const Value& Value::at(std::string_view name) const {
    const Value* value = find(name);
    if (!value) fail("\"" + std::string(name) + "\" is missing");
    return *value;
}

bool Value::boolOr(std::string_view name, bool fallback) const {
    const Value* value = find(name);
    return value ? value->asBool() : fallback;
}

double Value::numberOr(std::string_view name, double fallback) const {
    const Value* value = find(name);
    return value ? value->asNumber() : fallback;
}

std::string Value::textOr(std::string_view name, std::string_view fallback) const {
    const Value* value = find(name);
    return value ? value->asText() : std::string(fallback);
}

void Value::allowOnly(const std::string& what, std::initializer_list<std::string_view> names) const {
    for (const auto& [name, value] : members())
        if (std::ranges::find(names, name) == names.end()) value.fail(what + " has no \"" + name + "\"");
}

void Value::append(Value item) {
    expect(Kind::List);
    _items.push_back(std::move(item));
}

void Value::set(std::string name, Value value) {
    expect(Kind::Object);
    for (Member& member : _members) {
        if (member.name == name) {
            member.value = std::move(value);
            return;
        }
    }
    _members.push_back({std::move(name), std::move(value)});
}

void Value::remove(std::string_view name) {
    std::erase_if(_members, [&](const Member& member) { return member.name == name; });
}

Value parseSource(const std::string& text, const std::string& file) {
    return Parser(text, startOf(file)).parse(false);
}

std::vector<Source> expandSource(const std::string& text, const std::string& file) {
    std::vector<Source> sources;
    for (auto& [name, root] : expand(std::filesystem::path(file).stem(), text, startOf(file)))
        sources.push_back({name, std::move(root)});
    return sources;
}

std::vector<Source> readSource(const std::string& path) {
    return expandSource(readFile(path), path);
}

std::string toJson(const Value& value) {
    std::string json;
    appendJson(json, value);
    return json;
}

std::vector<Variables> rowsOfLoop(const Value& loop) {
    if (loop.isObject()) return rowsOfRanges(loop);
    std::vector<Variables> rows;
    for (const Value& item : loop.items()) {
        Variables& row = rows.emplace_back();
        for (const auto& member : item.members()) row.emplace_back(member.name, asReplacement(member.value));
    }
    return rows;
}

// A variable's name is made of letters only, so "$c_big" is the variable c followed by "_big".
std::string replaceVariables(const std::string& text, const Variables& row) {
    std::string result;
    for (size_t at = 0; at < text.size();) {
        size_t dollar = std::min(text.find('$', at), text.size());
        result.append(text, at, dollar - at);
        if (dollar == text.size()) break;
        size_t end = dollar + 1;
        while (end < text.size() && isLetter(text[end])) ++end;
        std::string name = text.substr(dollar + 1, end - dollar - 1);
        auto found = std::find_if(row.begin(), row.end(), [&](const auto& v) { return v.first == name; });
        result += found != row.end() ? found->second : text.substr(dollar, end - dollar);
        at = end;
    }
    return result;
}

std::string readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::string bytes{std::istreambuf_iterator<char>(file), {}};
    if (!file) throw std::runtime_error(path + ": can't be read");
    return bytes;
}

void writeFile(const std::string& path, std::string_view bytes) {
    std::filesystem::path target(path);
    if (target.has_parent_path()) std::filesystem::create_directories(target.parent_path());
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file.write(bytes.data(), std::streamsize(bytes.size()));
    if (!file.flush()) throw std::runtime_error(path + ": can't be written");
}

}   // namespace samples
