/*
 * Reads a value of one kind as another and lets copies share lists and dictionaries until one is
 * written to. Numeric reads go through number(), which visits the variant and hands reals and
 * texts to the functions its caller supplies; clamped() keeps whole numbers in range. The const
 * readers answer a wrong kind or a missing item with a static empty object, so lookups can be
 * chained. The writers list() and dict() first make the right kind, then pass through own() to
 * part from other copies.
 */
#include "engine/base/Value.h"

#include <atomic>
#include <charconv>
#include <cmath>
#include <limits>

namespace engine {

namespace {

// from_chars accepts neither leading space nor a plus sign, so both come off here: " +12px"
// becomes "12px".
std::string_view trimmedNumber(std::string_view text) {
    const size_t start = text.find_first_not_of(" \t\r\n\f\v");
    if (start == text.npos) return {};
    text.remove_prefix(start);
    if (text[0] == '+') text.remove_prefix(1);
    return text;
}

// Casting a NaN or a double outside T's range is undefined, so those cases are settled first. For
// a byte 300 gives 255, -5 gives 0 and 12.9 gives 12.
template <class T> T clamped(double v) {
    if (std::isnan(v)) return 0;
    // The upper limit of int64 has no double of its own: the comparison meets the next higher one.
    if (v >= double(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
    if (v <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    return T(v);
}

// Sign and digits count, the rest is ignored: "1e3" is 1.
int64_t leadingInteger(std::string_view text) {
    const std::string_view number = trimmedNumber(text);
    int64_t v = 0;
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), v);
    // Without digits from_chars leaves v at 0. A number too long for 64 bits leaves v alone too,
    // so its sign picks the limit.
    if (error != std::errc::result_out_of_range) return v;
    return number.starts_with('-') ? std::numeric_limits<int64_t>::min() : std::numeric_limits<int64_t>::max();
}

std::string fixed(double v) {
    if (std::isnan(v)) return "nan";
    if (std::isinf(v)) return v < 0 ? "-inf" : "inf";
    char text[400];   // the largest double has 309 digits before the point
    return {text, std::to_chars(text, text + sizeof text, v, std::chars_format::fixed, 7).ptr};
}

// To be called before each write into a shared container. The copy is one level deep: lists and
// dictionaries nested in it stay shared until they are written to in turn.
template <class T> T& own(std::shared_ptr<T>& shared) {
    if (shared.use_count() > 1) {
        shared = std::make_shared<T>(*shared);
    } else {
        std::atomic_thread_fence(std::memory_order_acquire);   // a copy on another thread may just have gone
    }
    return *shared;
}

// Reads any kind as a number; texts by the function given.
template <class T, class FromReal, class FromText> T number(const auto& data, FromReal fromReal, FromText fromText) {
    return std::visit(
        [&](const auto& v) -> T {
            using V = std::decay_t<decltype(v)>;
            if constexpr (std::is_floating_point_v<V>) {
                return fromReal(v);
            } else if constexpr (std::is_arithmetic_v<V>) {
                // Only an int64 read as int gets here. A double rounds some numbers beyond 2^53,
                // but those are far outside int and clamp to the same limit.
                if constexpr (std::is_integral_v<T> && sizeof(T) < sizeof(V)) {
                    return clamped<T>(double(v));
                } else {
                    return T(v);
                }
            } else if constexpr (std::is_same_v<V, std::string>) {
                return fromText(v);
            } else {
                return T();
            }
        },
        data);
}

}   // namespace

double leadingNumber(std::string_view text) {
    const std::string_view number = trimmedNumber(text);
    const size_t digit = number.starts_with('-') ? 1 : 0;
    // Else words such as "inf" and "nan" would be numbers.
    if (digit >= number.size() || (number[digit] != '.' && (number[digit] < '0' || number[digit] > '9'))) return 0;
    double v = 0;
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), v);
    // Out of range means too large or too near zero, and v is untouched in both cases, so the text
    // itself decides: "1e400" gives infinity and "1e-400" gives 0.
    if (error != std::errc::result_out_of_range) return v;
    const std::string_view used(number.data(), size_t(end - number.data()));
    const bool tiny = used.find("e-") != used.npos || used.find("E-") != used.npos || number[digit] == '.' ||
                      used.substr(digit).starts_with("0.");
    const double size = tiny ? 0 : std::numeric_limits<double>::infinity();
    return digit ? -size : size;
}

Value::Value(ValueList v) : _data(std::make_shared<ValueList>(std::move(v))) {}
Value::Value(Dict v) : _data(std::make_shared<Dict>(std::move(v))) {}

uint8_t Value::toByte() const {
    return clamped<uint8_t>(toInt());
}

int Value::toInt() const {
    return number<int>(_data, clamped<int>,
                       [](const std::string& v) { return clamped<int>(double(leadingInteger(v))); });
}

int64_t Value::toInt64() const {
    return number<int64_t>(_data, clamped<int64_t>, leadingInteger);
}

float Value::toFloat() const {
    return float(toDouble());
}

double Value::toDouble() const {
    return number<double>(
        _data, [](double v) { return v; }, leadingNumber);
}

// Texts are compared as a whole, not read as numbers: "0.0" is true. Lists and dictionaries are
// false even when they hold something.
bool Value::toBool() const {
    if (const auto* text = std::get_if<std::string>(&_data)) return !text->empty() && *text != "0" && *text != "false";
    return toDouble() != 0;
}

std::string Value::toText() const {
    switch (kind()) {
    case Kind::byte:
    case Kind::integer:
    case Kind::integer64: return std::to_string(toInt64());
    case Kind::real:
    case Kind::real64: return fixed(toDouble());
    case Kind::boolean: return toBool() ? "true" : "false";
    case Kind::text: return std::get<std::string>(_data);
    default: return "";
    }
}

const ValueList& Value::toList() const {
    static const ValueList none;
    const auto* list = std::get_if<std::shared_ptr<ValueList>>(&_data);
    return list ? **list : none;
}

const Dict& Value::toDict() const {
    static const Dict none;
    const auto* dict = std::get_if<std::shared_ptr<Dict>>(&_data);
    return dict ? **dict : none;
}

// What the value held as another kind is dropped. Don't keep the reference across a copy of this
// value: the copy shares the list, and a write through the old reference would show in both.
ValueList& Value::list() {
    if (!isList()) _data = std::make_shared<ValueList>();
    return own(std::get<std::shared_ptr<ValueList>>(_data));
}

Dict& Value::dict() {
    if (!isDict()) _data = std::make_shared<Dict>();
    return own(std::get<std::shared_ptr<Dict>>(_data));
}

const Value& Value::operator[](std::string_view key) const {
    static const Value none;
    const Dict& dict = toDict();
    const auto found = dict.find(key);
    return found == dict.end() ? none : found->second;
}

const Value& Value::operator[](size_t index) const {
    static const Value none;
    const ValueList& list = toList();
    return index < list.size() ? list[index] : none;
}

// Kinds must match, so the integer 1 differs from the real 1.0. Lists and dictionaries compare
// item by item; the variant's own comparison would compare only their pointers.
bool Value::operator==(const Value& other) const {
    if (kind() != other.kind()) return false;
    if (isList()) return toList() == other.toList();
    if (isDict()) return toDict() == other.toDict();
    return _data == other._data;
}

}   // namespace engine
