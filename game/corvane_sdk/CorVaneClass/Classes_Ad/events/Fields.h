#pragma once

#include "engine/base/Json.h"

#include <optional>
#include <string_view>
#include <utility>

// Members of the events' file. One that is absent has a default; one of another kind reads 0 or false.
namespace ad::event {

inline constexpr char kEventsFile[] = "ad_worth_event.json";

inline int _initInt(std::string_view name, int otherwise, const engine::Json& fields) {
    return fields.has(name) ? fields[name].toInt() : otherwise;
}

inline float _initFloat(std::string_view name, float otherwise, const engine::Json& fields) {
    return fields.has(name) ? fields[name].toFloat() : otherwise;
}

inline bool _initBool(std::string_view name, bool otherwise, const engine::Json& fields) {
    return fields.has(name) ? fields[name].toBool() : otherwise;
}

// Of an enumeration whose names stand in the order of its values.
template <class Enum, size_t n> std::optional<Enum> named(const std::string_view (&names)[n], std::string_view name) {
    for (size_t i = 0; i < n; ++i) {
        if (names[i] == name) return Enum(i);
    }
    return std::nullopt;
}

}   // namespace ad::event
