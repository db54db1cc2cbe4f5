#include "engine/base/Json.h"

#include "engine/base/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <utility>

namespace engine {

namespace {

constexpr int kDepthLimit = 200;

void appendCharacter(std::string& out, uint32_t c) {
    if (c < 0x80) {
        out += char(c);
    } else if (c < 0x800) {
        out += char(0xC0 | c >> 6);
        out += char(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
        out += char(0xE0 | c >> 12);
        out += char(0x80 | (c >> 6 & 0x3F));
        out += char(0x80 | (c & 0x3F));
    } else {
        out += char(0xF0 | c >> 18);
        out += char(0x80 | (c >> 12 & 0x3F));
        out += char(0x80 | (c >> 6 & 0x3F));
        out += char(0x80 | (c & 0x3F));
    }
}

// Reads one text from its start to its end. The first mistake stops it and is kept.
class Parser {
public:
    Parser(std::string_view text, Json::Dialect dialect) : _text(text), _comments(dialect == Json::Dialect::comments) {}

    Json document() {
        if (_text.starts_with("\xEF\xBB\xBF")) _at = 3;
        Json value = parseValue(0);
        skipBlanks();
        if (!failed() && _at < _text.size()) fail("something follows the end of the value");
        return failed() ? Json() : value;
    }

    const Json::Error& error() const { return _error; }

private:
    bool failed() const { return !_error.reason.empty(); }
    Json fail(const char* reason) {
        if (!failed()) _error = {reason, _at};
        return {};
    }
    char peek() const { return _at < _text.size() ? _text[_at] : '\0'; }
    bool take(char c) {
        if (_at >= _text.size() || _text[_at] != c) return false;
        ++_at;
        return true;
    }

    static bool isBlank(char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; }

    void skipBlanks() {
        for (;;) {
            while (isBlank(peek())) ++_at;
            if (!_comments || peek() != '/') return;
            const std::string_view rest = _text.substr(_at);
            if (rest.starts_with("//")) {
                _at = std::min(_text.find('\n', _at), _text.size());
            } else if (rest.starts_with("/*")) {
                const size_t end = _text.find("*/", _at + 2);
                if (end == _text.npos) {
                    fail("a comment has no end");
                    return;
                }
                _at = end + 2;
            } else {
                return;
            }
        }
    }

    Json parseValue(int depth) {
        skipBlanks();
        if (failed()) return {};
        if (_at >= _text.size()) return fail("the text ends too early");
        switch (peek()) {
        case '{': return parseObject(depth + 1);
        case '[': return parseList(depth + 1);
        case '"': return parseText();
        case 't': return parseWord("true", true);
        case 'f': return parseWord("false", false);
        case 'n': return parseWord("null", nullptr);
        default: return parseNumber();
        }
    }

    Json parseWord(std::string_view word, Json value) {
        if (!_text.substr(_at).starts_with(word)) return fail("no value begins so");
        _at += word.size();
        return value;
    }

    Json parseObject(int depth) {
        if (depth > kDepthLimit) return fail("too many levels");
        Json::Object members;
        ++_at;
        skipBlanks();
        if (take('}')) return members;
        do {
            skipBlanks();
            if (peek() != '"') return fail("a name is missing");
            std::string name = parseText();
            skipBlanks();
            if (!take(':')) return fail("':' is missing");
            members.insert_or_assign(std::move(name), parseValue(depth));
            skipBlanks();
            if (failed()) return {};
        } while (take(','));
        if (!take('}')) return fail("',' or '}' is missing");
        return members;
    }

    Json parseList(int depth) {
        if (depth > kDepthLimit) return fail("too many levels");
        Json::List items;
        ++_at;
        skipBlanks();
        if (take(']')) return items;
        do {
            items.push_back(parseValue(depth));
            skipBlanks();
            if (failed()) return {};
        } while (take(','));
        if (!take(']')) return fail("',' or ']' is missing");
        return items;
    }

    Json parseNumber() {
        const size_t start = _at;
        take('-');
        if (!take('0') && !skipDigits()) {
            _at = start;
            return fail("no value begins so");
        }
        bool whole = true;
        if (take('.')) {
            whole = false;
            if (!skipDigits()) return fail("a digit is missing");
        }
        if (take('e') || take('E')) {
            whole = false;
            if (!take('+')) take('-');
            if (!skipDigits()) return fail("a digit is missing");
        }
        const std::string_view number = _text.substr(start, _at - start);
        int64_t v = 0;
        if (number == "-0") return -0.0;   // an integer would lose the sign
        if (whole && std::from_chars(number.data(), number.data() + number.size(), v).ec == std::errc()) return v;
        return leadingNumber(number);
    }

    bool skipDigits() {
        const size_t start = _at;
        while (peek() >= '0' && peek() <= '9') ++_at;
        return _at > start;
    }

    std::string parseText() {
        std::string out;
        ++_at;
        for (;;) {
            const size_t start = _at;
            while (_at < _text.size() && _text[_at] != '"' && _text[_at] != '\\' && uint8_t(_text[_at]) >= 0x20) ++_at;
            out.append(_text, start, _at - start);
            if (take('"')) return out;
            if (!take('\\')) {
                fail(_at < _text.size() ? "a control character in a text" : "a text has no closing quote");
                return out;
            }
            if (!parseEscape(out)) return out;
        }
    }

    bool parseEscape(std::string& out) {
        static constexpr std::string_view kNames = "\"\\/bfnrt", kCharacters = "\"\\/\b\f\n\r\t";
        if (take('u')) {
            uint32_t c = parseUnit();
            if (c >= 0xD800 && c < 0xDC00 && _text.substr(_at).starts_with("\\u")) {
                const size_t start = _at;
                _at += 2;
                const uint32_t low = parseUnit();
                if (low >= 0xDC00 && low < 0xE000) {
                    c = 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00);
                } else {
                    _at = start;
                }
            }
            appendCharacter(out, c >= 0xD800 && c < 0xE000 ? 0xFFFD : c);   // half a character stands for none
            return !failed();
        }
        const size_t name = _at < _text.size() ? kNames.find(_text[_at]) : kNames.npos;
        if (name == kNames.npos) {
            fail("an unknown escape in a text");
            return false;
        }
        out += kCharacters[name];
        ++_at;
        return true;
    }

    uint32_t parseUnit() {
        uint32_t c = 0;
        const char* start = _text.data() + _at;
        const char* end = start + std::min<size_t>(4, _text.size() - _at);
        if (std::from_chars(start, end, c, 16).ptr != start + 4) fail("four hex digits are missing");
        _at += size_t(end - start);
        return c;
    }

    std::string_view _text;
    bool _comments;
    size_t _at = 0;
    Json::Error _error;
};

void writeText(std::string& out, std::string_view text) {
    out += '"';
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        const auto c = uint8_t(text[i]);
        if (c >= 0x20 && c != '"' && c != '\\') continue;
        out.append(text, start, i - start);
        start = i + 1;
        out += '\\';
        switch (c) {
        case '"':
        case '\\': out += char(c); break;
        case '\b': out += 'b'; break;
        case '\f': out += 'f'; break;
        case '\n': out += 'n'; break;
        case '\r': out += 'r'; break;
        case '\t': out += 't'; break;
        default:
            out += "u00";
            out += char('0' + (c >> 4));
            out += "0123456789abcdef"[c & 15];
        }
    }
    out.append(text, start);
    out += '"';
}

template <class... Format> void writeNumber(std::string& out, auto v, Format... format) {
    char text[32];
    out.append(text, std::to_chars(text, text + sizeof text, v, format...).ptr);
}

}   // namespace

Json::Json(std::string v) : _data(std::make_shared<const std::string>(std::move(v))) {}
Json::Json(List v) : _data(std::make_shared<const List>(std::move(v))) {}
Json::Json(Object v) : _data(std::make_shared<const Object>(std::move(v))) {}

bool Json::toBool() const {
    const bool* v = std::get_if<bool>(&_data);
    return v && *v;
}

int Json::toInt() const {
    return int(std::clamp<int64_t>(toInt64(), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

int64_t Json::toInt64() const {
    if (const int64_t* v = std::get_if<int64_t>(&_data)) return *v;
    return Value(toDouble()).toInt64();
}

double Json::toDouble() const {
    if (const double* v = std::get_if<double>(&_data)) return *v;
    const int64_t* v = std::get_if<int64_t>(&_data);
    return v ? double(*v) : 0;
}

const std::string& Json::toText() const {
    static const std::string none;
    const auto* v = std::get_if<std::shared_ptr<const std::string>>(&_data);
    return v ? **v : none;
}

const Json::List& Json::toList() const {
    static const List none;
    const auto* v = std::get_if<std::shared_ptr<const List>>(&_data);
    return v ? **v : none;
}

const Json::Object& Json::toObject() const {
    static const Object none;
    const auto* v = std::get_if<std::shared_ptr<const Object>>(&_data);
    return v ? **v : none;
}

const Json& Json::operator[](std::string_view key) const {
    static const Json none;
    const Object& members = toObject();
    const auto found = members.find(key);
    return found == members.end() ? none : found->second;
}

const Json& Json::operator[](size_t index) const {
    static const Json none;
    const List& items = toList();
    return index < items.size() ? items[index] : none;
}

bool Json::has(std::string_view key) const {
    return toObject().contains(key);
}

size_t Json::size() const {
    return isList() ? toList().size() : toObject().size();
}

bool Json::operator==(const Json& other) const {
    if (isNumber() && other.isNumber()) {
        return kind() == other.kind() ? _data == other._data : toDouble() == other.toDouble();
    }
    if (kind() != other.kind()) return false;
    switch (kind()) {
    case Kind::text: return toText() == other.toText();
    case Kind::list: return toList() == other.toList();
    case Kind::object: return toObject() == other.toObject();
    default: return _data == other._data;
    }
}

Json Json::parse(std::string_view text, Error* error, Dialect dialect) {
    Parser parser(text, dialect);
    Json value = parser.document();
    if (error) *error = parser.error();
    return value;
}

std::string Json::write() const {
    std::string out;
    write(out);
    return out;
}

void Json::write(std::string& out) const {
    switch (kind()) {
    case Kind::null: out += "null"; break;
    case Kind::boolean: out += toBool() ? "true" : "false"; break;
    case Kind::integer: writeNumber(out, toInt64()); break;
    case Kind::real:
        if (std::isfinite(toDouble())) {
            writeNumber(out, toDouble(), std::chars_format::general, 17);
        } else {
            out += "null";   // the format has no other word for it
        }
        break;
    case Kind::text: writeText(out, toText()); break;
    case Kind::list: {
        char separator = '[';
        for (const Json& item : toList()) {
            out += std::exchange(separator, ',');
            item.write(out);
        }
        out += separator == '[' ? "[]" : "]";
        break;
    }
    case Kind::object: {
        char separator = '{';
        for (const auto& [name, value] : toObject()) {
            out += std::exchange(separator, ',');
            writeText(out, name);
            out += ':';
            value.write(out);
        }
        out += separator == '{' ? "{}" : "}";
        break;
    }
    }
}

JsonWriter& JsonWriter::beginObject() {
    separate();
    _text += '{';
    _first = true;
    return *this;
}

JsonWriter& JsonWriter::endObject() {
    _text += '}';
    _first = false;
    return *this;
}

JsonWriter& JsonWriter::beginList() {
    separate();
    _text += '[';
    _first = true;
    return *this;
}

JsonWriter& JsonWriter::endList() {
    _text += ']';
    _first = false;
    return *this;
}

JsonWriter& JsonWriter::key(std::string_view name) {
    separate();
    writeText(_text, name);
    _text += ':';
    _first = true;   // its value follows without a comma
    return *this;
}

JsonWriter& JsonWriter::value(const Json& value) {
    separate();
    value.write(_text);
    return *this;
}

void JsonWriter::separate() {
    if (!_first) _text += ',';
    _first = false;
}

}   // namespace engine
