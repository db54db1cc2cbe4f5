#pragma once

#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace samples {

// A line of a source file, kept with everything read from it so that a mistake can be shown.
struct Place {
    std::shared_ptr<const std::string> file;
    int line = 0;
};

// A mistake in a source; what() reads "FILE:LINE: what is wrong".
class SourceError : public std::runtime_error {
public:
    SourceError(const Place& place, const std::string& wrong);
};

// One value of a source: JSON with // comments. Members keep the order of the file, since properties are
// applied and sequences are numbered in that order.
//
// "leaf$n.png": {"for": {"n": [1, 9]}, …} stands for nine members.
//
// The accessors that ask for a kind throw a SourceError when the source holds another one.
class Value {
public:
    enum class Kind { Null, Bool, Number, Text, List, Object };
    struct Member;

    Value();
    Value(Place place, Kind kind);
    static Value text(Place place, std::string text);
    static Value number(Place place, double number);
    static Value boolean(Place place, bool yes);

    const Place& place() const { return _place; }
    Kind kind() const { return _kind; }
    bool isNumber() const { return _kind == Kind::Number; }
    bool isText() const { return _kind == Kind::Text; }
    bool isList() const { return _kind == Kind::List; }
    bool isObject() const { return _kind == Kind::Object; }

    bool asBool() const;
    double asNumber() const;
    int asInt() const;   // a whole number
    const std::string& asText() const;
    const std::vector<Value>& items() const;
    const std::vector<Member>& members() const;

    // Members of an object. `find` gives null when there is none, `at` throws.
    const Value* find(std::string_view name) const;
    const Value& at(std::string_view name) const;
    bool boolOr(std::string_view name, bool fallback) const;
    double numberOr(std::string_view name, double fallback) const;
    std::string textOr(std::string_view name, std::string_view fallback) const;
    void allowOnly(const std::string& what, std::initializer_list<std::string_view> names) const;   // "a level", say

    void append(Value item);
    void set(std::string name, Value value);   // replaces a member in its place, or adds it at the end
    void remove(std::string_view name);

    [[noreturn]] void fail(const std::string& wrong) const { throw SourceError(_place, wrong); }

private:
    void expect(Kind kind) const;

    Place _place;
    Kind _kind = Kind::Null;
    bool _bool = false;
    double _number = 0;
    std::string _text;
    std::vector<Value> _items;
    std::vector<Member> _members;
};

struct Value::Member {
    std::string name;
    Value value;
};

inline Value::Value() = default;
inline Value::Value(Place place, Kind kind) : _place(std::move(place)), _kind(kind) {}

// A source after its "for": the file once for each value, with $NAME replaced in name and text.
struct Source {
    std::string name;   // of the file, without folder and ".json"
    Value root;         // an object, without the "for"
};

Value parseSource(const std::string& text, const std::string& file);
std::vector<Source> expandSource(const std::string& text, const std::string& file);
std::vector<Source> readSource(const std::string& path);

// The value as JSON without comments.
std::string toJson(const Value& value);

// What stands behind a "for": {"c": [1, 6]} counts, [{"name": "mary"}, {"name": "jack"}] lists rows.
// The result has one set of variables, name and text, for each time the source is written.
using Variables = std::vector<std::pair<std::string, std::string>>;
std::vector<Variables> rowsOfLoop(const Value& loop);
std::string replaceVariables(const std::string& text, const Variables& variables);

std::string readFile(const std::string& path);   // throws when the file can't be read

// Makes the folders on the way. Throws when the file can't be written.
void writeFile(const std::string& path, std::string_view bytes);

}   // namespace samples
