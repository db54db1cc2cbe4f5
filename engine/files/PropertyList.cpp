/*
 * Turns property lists into values and back. For reading, expat walks through the text and calls
 * back into a Reader, which gathers characters until an element ends, makes a value of them and
 * puts it into the innermost container still open, or makes it the root. Writing goes down the
 * value by recursion and adds one line for each simple element, leaving out or escaping what XML
 * can't hold. Both ways work on whole texts in memory.
 */
#include "engine/files/Files.h"

#include "engine/base/Log.h"

#include <charconv>
#include <expat.h>
#include <limits>

namespace engine::plist {

namespace {

// Of dictionaries and arrays open at once. One more fails the whole text, which bounds how deep
// code that walks the result by recursion, such as writeValue, has to go.
constexpr size_t kDepthLimit = 200;

// Builds the value while the parser walks through the text.
class Reader {
public:
    Value read(std::string_view text) {
        // expat takes the length as an int, so a longer text is refused rather than cut.
        if (text.empty() || text.size() > size_t(std::numeric_limits<int>::max())) return {};
        const std::unique_ptr<XML_ParserStruct, decltype(&XML_ParserFree)> parser(XML_ParserCreate(nullptr),
                                                                                  XML_ParserFree);
        if (!parser) return {};
        _parser = parser.get();
        XML_SetUserData(_parser, this);
        XML_SetElementHandler(
            _parser, [](void* self, const char* name, const char**) { static_cast<Reader*>(self)->begin(name); },
            [](void* self, const char* name) { static_cast<Reader*>(self)->end(name); });
        // expat may deliver one run of characters in several pieces, for instance around an
        // entity, so they are appended.
        XML_SetCharacterDataHandler(_parser, [](void* self, const char* text, int length) {
            static_cast<Reader*>(self)->_text.append(text, size_t(length));
        });
        // The 1 says that this is the whole text: an element still open at its end is an error
        // then.
        const bool fine = XML_Parse(_parser, text.data(), int(text.size()), 1) == XML_STATUS_OK;
        return fine && !_failed ? std::move(_root) : Value();
    }

private:
    // A dictionary or an array that is still open.
    struct Open {
        bool isDict;
        Dict dict;
        ValueList list;
        std::string key;
    };

    void begin(std::string_view name) {
        // Drops the line breaks and tabs between elements, which would otherwise stand in front of
        // the next text.
        _text.clear();
        const bool isDict = name == "dict";
        if (!isDict && name != "array") return;
        if (_open.size() >= kDepthLimit) return fail();
        _open.push_back({isDict, {}, {}, {}});
    }

    void end(std::string_view name) {
        // After a stop expat may still report the end of an empty element, whose container was
        // never opened; going on would close the wrong one. The end of "plist" must not reach the
        // last branch, which would put text over the finished root.
        if (_failed || name == "plist") return;
        if (name == "dict" || name == "array") {
            // Taken off the stack first, so that put finds the parent on top.
            Open done = std::move(_open.back());
            _open.pop_back();
            put(done.isDict ? Value(std::move(done.dict)) : Value(std::move(done.list)));
        } else if (name == "key") {
            if (_open.empty() || !_open.back().isDict) return fail();
            _open.back().key = std::move(_text);
        } else if (name == "integer") {
            const int64_t v = Value(_text).toInt64();
            // Kept as an int if it fits: 3000000000 comes back from int as -1294967296, differs,
            // and stays 64 bits wide.
            put(v == int(v) ? Value(int(v)) : Value(v));
        } else if (name == "real") {
            put(leadingNumber(_text));
        } else if (name == "true" || name == "false") {
            put(name == "true");
        } else {
            // Elements without a branch of their own are kept as text, just like "string".
            put(std::move(_text));
        }
        _text.clear();
    }

    void put(Value value) {
        if (_open.empty()) {
            _root = std::move(value);
        } else if (_open.back().isDict) {
            // Of equal keys the last one wins. The key is cleared afterwards, because it needn't
            // have been moved from when the entry was there already.
            _open.back().dict.insert_or_assign(std::move(_open.back().key), std::move(value));
            _open.back().key.clear();
        } else {
            _open.back().list.push_back(std::move(value));
        }
    }

    void fail() {
        _failed = true;
        XML_StopParser(_parser, XML_FALSE);
    }

    XML_Parser _parser = nullptr;
    std::vector<Open> _open;
    std::string _text;
    Value _root;
    bool _failed = false;
};

// How many bytes the character at the start of `text` has; 0 when it is none that XML may hold.
size_t characterLength(std::string_view text) {
    const auto c = uint8_t(text[0]);
    if (c < 0x80) return c >= 0x20 || c == '\t' || c == '\n' || c == '\r' ? 1 : 0;
    // The first byte tells the length. 0x80 to 0xC1 and those from 0xF5 on can't begin a
    // character.
    const size_t length = c >= 0xC2 && c < 0xE0 ? 2 : c >= 0xE0 && c < 0xF0 ? 3 : c >= 0xF0 && c < 0xF5 ? 4 : 0;
    if (length == 0 || text.size() < length) return 0;
    for (size_t i = 1; i < length; ++i)
        if ((uint8_t(text[i]) & 0xC0) != 0x80) return 0;
    const auto second = uint8_t(text[1]);
    // The second byte rules out forms longer than needed, surrogates and numbers above U+10FFFF:
    // ED A0 80 would be the surrogate U+D800 and gives 0.
    const bool unfit = (c == 0xE0 && second < 0xA0) || (c == 0xED && second >= 0xA0) || (c == 0xF0 && second < 0x90) ||
                       (c == 0xF4 && second >= 0x90) ||
                       (c == 0xEF && second == 0xBF && uint8_t(text[2]) >= 0xBE);   // two that are no characters
    return unfit ? 0 : length;
}

// What XML can't hold is left out: one odd character in a name mustn't make the whole file unreadable.
void writeText(std::string& out, std::string_view text) {
    while (!text.empty()) {
        const size_t length = characterLength(text);
        switch (text[0]) {
        case '<': out += "&lt;"; break;
        case '>': out += "&gt;"; break;
        case '&': out += "&amp;"; break;
        // A bare carriage return would be read back as a line feed.
        case '\r': out += "&#13;"; break;
        default: out.append(text, 0, length);
        }
        // A byte that fits nowhere has length 0: nothing is appended, yet one byte is skipped, so
        // the loop ends and the next byte gets its own chance. In "caf\xE9s" only the \xE9 is
        // lost.
        text.remove_prefix(std::max<size_t>(length, 1));
    }
}

void writeElement(std::string& out, std::string_view name, std::string_view text) {
    out.append("<").append(name).append(">");
    writeText(out, text);
    out.append("</").append(name).append(">\n");
}

void writeValue(std::string& out, const Value& value, int depth) {
    out.append(size_t(depth), '\t');
    switch (value.kind()) {
    case Value::Kind::byte:
    case Value::Kind::integer:
    case Value::Kind::integer64: writeElement(out, "integer", value.toText()); break;
    case Value::Kind::real:
    case Value::Kind::real64: {
        char text[400];   // the shortest form that reads back the same
        // A float is written as a float: widened to double first, 0.1f would become
        // 0.10000000149011612.
        const char* end = value.kind() == Value::Kind::real
                              ? std::to_chars(text, text + sizeof text, value.toFloat()).ptr
                              : std::to_chars(text, text + sizeof text, value.toDouble()).ptr;
        writeElement(out, "real", {text, size_t(end - text)});
        break;
    }
    case Value::Kind::boolean: out += value.toBool() ? "<true/>\n" : "<false/>\n"; break;
    case Value::Kind::list:
        out += "<array>\n";
        for (const Value& item : value.toList()) writeValue(out, item, depth + 1);
        out.append(size_t(depth), '\t').append("</array>\n");
        break;
    case Value::Kind::dict:
        out += "<dict>\n";
        for (const auto& [key, member] : value.toDict()) {
            out.append(size_t(depth) + 1, '\t');
            writeElement(out, "key", key);
            writeValue(out, member, depth + 1);
        }
        out.append(size_t(depth), '\t').append("</dict>\n");
        break;
    default: writeElement(out, "string", value.toText());
    }
}

}   // namespace

Value parse(std::string_view text) {
    return Reader().read(text);
}

Dict read(std::string_view name) {
    // Asked first so that a missing file stays silent, while one with other contents gets a log
    // line.
    if (!files().exists(name)) return {};
    const Value value = parse(files().text(name));
    if (!value.isDict()) log("files: %.*s is no property list of a dictionary", int(name.size()), name.data());
    return value.toDict();
}

std::string write(const Value& value) {
    std::string out = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
    writeValue(out, value, 0);
    return out += "</plist>\n";
}

}   // namespace engine::plist
