#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace engine {

namespace detail {
struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};
}   // namespace detail

// Hashed containers that a `string_view` can be looked up in without making a string of it.
template <class T> using TextMap = std::unordered_map<std::string, T, detail::TextHash, std::equal_to<>>;
using TextSet = std::unordered_set<std::string, detail::TextHash, std::equal_to<>>;

}   // namespace engine
