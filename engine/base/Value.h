#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Value;
using ValueList = std::vector<Value>;
using Dict = std::map<std::string, Value, std::less<>>;

// A value of any of the kinds that settings, property lists and events carry.
//
// Reading it as another kind converts: a text gives its leading number, else 0; a float is cut toward zero and clamped
// to the wanted range; a float becomes a text in fixed notation with seven decimals (12.5000000). "", "0" and "false"
// are false. What isn't there reads as none, and none as 0, "", false or empty.
class Value {
public:
    enum class Kind { none, byte, integer, integer64, real, real64, boolean, text, list, dict };

    Value() = default;
    Value(uint8_t v) : _data(v) {}
    Value(int v) : _data(v) {}
    Value(int64_t v) : _data(v) {}
    Value(float v) : _data(v) {}
    Value(double v) : _data(v) {}
    Value(bool v) : _data(v) {}
    Value(const char* v) : _data(std::string(v ? v : "")) {}
    Value(std::string_view v) : _data(std::string(v)) {}
    Value(std::string v) : _data(std::move(v)) {}
    Value(ValueList v);
    Value(Dict v);

    Kind kind() const { return Kind(_data.index()); }
    bool isNone() const { return kind() == Kind::none; }
    bool isList() const { return kind() == Kind::list; }
    bool isDict() const { return kind() == Kind::dict; }

    uint8_t toByte() const;
    int toInt() const;
    int64_t toInt64() const;
    float toFloat() const;
    double toDouble() const;
    bool toBool() const;
    std::string toText() const;

    // Empty when this is none.
    const ValueList& toList() const;
    const Dict& toDict() const;

    // To write into: becomes an empty list or dictionary first when it is something else. Copies stay apart.
    ValueList& list();
    Dict& dict();

    // A member or an item; none when absent.
    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t index) const;

    bool operator==(const Value& other) const;

private:
    // The order is that of Kind. Lists and dictionaries are shared until one of the copies is written to.
    std::variant<std::monostate, uint8_t, int, int64_t, float, double, bool, std::string, std::shared_ptr<ValueList>,
                 std::shared_ptr<Dict>>
        _data;
};

// The leading number of a text as each reader here understands it, independent of the locale; else 0.
double leadingNumber(std::string_view text);

}   // namespace engine
