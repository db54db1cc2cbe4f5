/*
 * Turns JSON text into Json values and back, and writes JSON piece by piece through JsonWriter. On
 * the way in, rapidjson walks the text and calls a handler, which keeps a stack of open objects
 * and lists and hands each finished one to its parent. Texts, lists and objects sit behind shared
 * pointers to const data, so copies share them. Both ways of writing use the same escaping and
 * number format.
 */
#include "engine/base/Json.h"

#include "engine/base/Value.h"

#include <rapidjson/encodedstream.h>
#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <utility>

namespace engine {

namespace {

// Parsing, writing, comparing and freeing a value recurse by level, so this bounds the stack that
// a parsed text can take. A 201st nested bracket fails the parse.
constexpr size_t kDepthLimit = 200;

// Builds the value while the parser walks through the text.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    bool Null() { return put(nullptr); }
    bool Bool(bool v) { return put(v); }
    bool RawNumber(const char* text, unsigned length, bool) { return put(number({text, length})); }
    bool String(const char* text, unsigned length, bool) { return put(std::string(text, length)); }

    bool StartObject() { return begin(true); }
    bool Key(const char* text, unsigned length, bool) {
        _open.back().key.assign(text, length);
        return true;
    }
    // end() pops the object before put() looks at the stack, so the finished object lands in its
    // parent, or in `result` when it was the outermost.
    bool EndObject(unsigned) { return put(std::move(end().members)); }
    bool StartArray() { return begin(false); }
    bool EndArray(unsigned) { return put(std::move(end().items)); }

    Json result;

private:
    static Json number(std::string_view text) {
        int64_t whole = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), whole);
        // An integer must use up the whole text and fit 64 bits: 12 does, while 1.0, 1e3 and
        // 9223372036854775808 become doubles.
        const bool isWhole = error == std::errc() && end == text.data() + text.size();
        return isWhole && text != "-0" ? Json(whole) : Json(leadingNumber(text));   // an integer would lose that sign
    }

    // An object or a list that is still open.
    struct Open {
        bool isObject;
        Json::Object members;
        std::string key;   // of the member to come
        Json::List items;
    };

    // False stops the parser.
    bool begin(bool isObject) {
        if (_open.size() == kDepthLimit) return false;
        _open.push_back({isObject, {}, {}, {}});
        return true;
    }

    Open end() {
        Open done = std::move(_open.back());
        _open.pop_back();
        return done;
    }

    // The innermost open container takes the value. With a repeated key the last value wins:
    // {"a":1,"a":2} keeps 2.
    bool put(Json value) {
        if (_open.empty())
            result = std::move(value);
        else if (_open.back().isObject)
            _open.back().members.insert_or_assign(std::move(_open.back().key), std::move(value));
        else
            _open.back().items.push_back(std::move(value));
        return true;
    }

    std::vector<Open> _open;
};

// Numbers come as texts: the library's own way to read them exactly isn't sound for all.
template <unsigned flags> rapidjson::ParseResult read(std::string_view text, Builder& builder) {
    // Ends at the given size, so the text needs no closing zero. The stream around it also skips a
    // UTF-8 byte order mark.
    rapidjson::MemoryStream bytes(text.data(), text.size());
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> stream(bytes);
    const auto end = rapidjson::Reader().Parse<flags | rapidjson::kParseNumbersAsStringsFlag>(stream, builder);
    // For the library a zero byte is the end. A cipher may have filled the text up with them.
    const size_t rest = text.find_first_not_of('\0', stream.Tell());
    // After a good parse the stream stands at the end or at a zero byte. For {} followed by a zero
    // byte and x, `rest` is 3, the place of x, and the text fails.
    if (end.IsError() || rest == text.npos) return end;
    return {rapidjson::kParseErrorDocumentRootNotSingular, rest};
}

void writeText(std::string& out, std::string_view text) {
    out += '"';
    size_t start = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        // Unsigned, so that the bytes of UTF-8 sequences count as 0x80 and above and pass
        // unchanged instead of looking like control characters.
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
    // The longest double at 17 digits takes 24 characters, as in -1.7976931348623157e+308, and an
    // int64_t at most 20.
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
    // Gives values of another kind something to refer to. A reference to a real text lasts only
    // while some Json still holds that text.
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
    // A shared null lets lookups be chained: a["b"]["c"] reads null when b is missing or no
    // object.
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
        // Two integers compare exactly, an integer and a real as doubles. So the real 1.0 still
        // equals its own round trip: it is written as 1 and parsed as an integer.
        return kind() == other.kind() ? _data == other._data : toDouble() == other.toDouble();
    }
    if (kind() != other.kind()) return false;
    switch (kind()) {
    // Comparing _data here would compare the shared pointers, not what they point to.
    case Kind::text: return toText() == other.toText();
    case Kind::list: return toList() == other.toList();
    case Kind::object: return toObject() == other.toObject();
    default: return _data == other._data;
    }
}

Json Json::parse(std::string_view text, Error* error, Dialect dialect) {
    Builder builder;
    const rapidjson::ParseResult end =
        dialect == Dialect::comments ? read<rapidjson::kParseCommentsFlag>(text, builder) : read<0>(text, builder);
    if (error) *error = {};
    if (!end.IsError()) return std::move(builder.result);
    // Among the builder's callbacks only begin() returns false, at the depth limit, so a
    // termination means just that.
    const bool isTooDeep = end.Code() == rapidjson::kParseErrorTermination;
    if (error) *error = {isTooDeep ? "Too many levels." : rapidjson::GetParseError_En(end.Code()), end.Offset()};
    // `result` may already hold a value, as for the text "1 2", so null is returned in its place.
    return {};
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
        // Serves as the opening bracket before the first item and as a comma afterwards. If it is
        // still [ after the loop, nothing was written and both brackets are due.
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

// _first is true right after an opening bracket or a key. One flag does for any depth, because a
// closed container is itself an entry of its parent and so clears it. beginObject, key a, value 1,
// key b, beginList, endList, endObject gives {"a":1,"b":[]}. Callers pair the calls themselves.
void JsonWriter::separate() {
    if (!_first) _text += ',';
    _first = false;
}

}   // namespace engine
