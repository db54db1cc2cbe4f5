#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// A JSON value: immutable, copyable and cheap to pass, also between threads.
//
// A missing member or a value of another kind reads 0, "", false or empty. Members are kept and walked in ascending
// byte order of their names.
class Json {
public:
    using List = std::vector<Json>;
    using Object = std::map<std::string, Json, std::less<>>;
    enum class Kind { null, boolean, integer, real, text, list, object };

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool v) : _data(v) {}
    Json(int v) : _data(int64_t(v)) {}
    Json(unsigned v) : _data(int64_t(v)) {}
    Json(int64_t v) : _data(v) {}
    Json(double v) : _data(v) {}
    Json(const char* v) : Json(std::string(v ? v : "")) {}
    Json(std::string_view v) : Json(std::string(v)) {}
    Json(std::string v);
    Json(List v);
    Json(Object v);
    template <class T> Json(const std::vector<T>& v) : Json(List(v.begin(), v.end())) {}
    template <class T> Json(const std::map<std::string, T>& v) : Json(Object(v.begin(), v.end())) {}
    template <class T> Json(T*) = delete;   // else a pointer would be a bool

    Kind kind() const { return Kind(_data.index()); }
    bool isNull() const { return kind() == Kind::null; }
    bool isBool() const { return kind() == Kind::boolean; }
    bool isNumber() const { return kind() == Kind::integer || kind() == Kind::real; }
    bool isText() const { return kind() == Kind::text; }
    bool isList() const { return kind() == Kind::list; }
    bool isObject() const { return kind() == Kind::object; }

    bool toBool() const;
    int toInt() const;   // cut toward zero and clamped
    int64_t toInt64() const;
    float toFloat() const { return float(toDouble()); }
    double toDouble() const;
    const std::string& toText() const;
    const List& toList() const;
    const Object& toObject() const;

    const Json& operator[](std::string_view key) const;
    const Json& operator[](size_t index) const;
    const Json& operator[](int index) const { return (*this)[size_t(index)]; }
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    bool has(std::string_view key) const;
    size_t size() const;   // of a list or an object

    bool operator==(const Json& other) const;

    // Why a text is no JSON, and where.
    struct Error {
        std::string reason;   // empty: no error
        size_t offset = 0;
    };
    enum class Dialect { standard, comments };

    // Null on failure; `error` tells a failure from the value null. At most 200 levels deep.
    static Json parse(std::string_view text, Error* error = nullptr, Dialect dialect = Dialect::standard);

    // The one compact form: no blanks, integers without a point, doubles with 17 digits.
    std::string write() const;
    void write(std::string& out) const;

private:
    std::variant<std::monostate, bool, int64_t, double, std::shared_ptr<const std::string>, std::shared_ptr<const List>,
                 std::shared_ptr<const Object>>
        _data;
};

// Writes JSON member by member, for texts with an order or a repeated key of their own. Same form as Json::write.
class JsonWriter {
public:
    JsonWriter& beginObject();
    JsonWriter& endObject();
    JsonWriter& beginList();
    JsonWriter& endList();
    JsonWriter& key(std::string_view name);
    JsonWriter& value(const Json& value);

    const std::string& text() const { return _text; }

private:
    void separate();

    std::string _text;
    bool _first = true;
};

}   // namespace engine
