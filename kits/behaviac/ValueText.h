#pragma once

#include "kits/behaviac/Members.h"

#include <charconv>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace behaviac {

// The short names of an enumeration's values, ascending by value.
using EnumNames = std::vector<std::pair<std::string, uint32_t>>;
template <class T> inline EnumNames enumNames;
template <>
inline EnumNames enumNames<EBTStatus>{
    {"BT_INVALID", BT_INVALID}, {"BT_SUCCESS", BT_SUCCESS}, {"BT_FAILURE", BT_FAILURE}, {"BT_RUNNING", BT_RUNNING}};

// Hands each item of a list's text to `append`, which says whether it could read it. At one that it
// couldn't, or when the text has no count, the log gets a warning and the result is false.
bool readItems(const std::string& text, const std::function<bool(const std::string&)>& append);

std::string addressText(const void* address);

// The text of a value in tree files and logs.
template <class T> std::string toText(const T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_same_v<T, bool>) {
        return value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        for (const auto& [name, number] : enumNames<T>) {
            if (number == static_cast<uint32_t>(value)) return name;
        }
        return "NotAnEnum";
    } else if constexpr (std::is_pointer_v<T>) {
        return value ? addressText(value) : "null";
    } else if constexpr (isList<T>) {
        std::string text = std::to_string(value.size()) + ":";
        for (const typename T::value_type& item : value) text += toText(item) + "|";
        return text;
    } else {
        char text[32];
        return {text, std::to_chars(text, text + sizeof text, value).ptr};
    }
}

// False when the text isn't one of the type. The value then stays, but a list keeps the items up to the
// mistake, and a reference is null: no text leads to an object.
template <class T> bool fromText(const std::string& text, T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        value = text;
        return true;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (text != "true" && text != "false") return false;
        value = text == "true";
        return true;
    } else if constexpr (std::is_enum_v<T>) {
        for (const auto& [name, number] : enumNames<T>) {
            if (name != text) continue;
            value = static_cast<T>(number);
            return true;
        }
        return false;
    } else if constexpr (std::is_pointer_v<T>) {
        value = nullptr;
        return text == "null";
    } else if constexpr (isList<T>) {
        value.clear();
        return readItems(text, [&value](const std::string& itemText) {
            typename T::value_type item{};
            if (!fromText(itemText, item) && !std::is_pointer_v<typename T::value_type>) return false;
            value.push_back(std::move(item));
            return true;
        });
    } else {
        T number;
        const char* end = text.data() + text.size();
        const auto read = std::from_chars(text.data(), end, number);
        if (read.ec != std::errc() || read.ptr != end || !std::isfinite(number)) return false;
        value = number;
        return true;
    }
}

}   // namespace behaviac
