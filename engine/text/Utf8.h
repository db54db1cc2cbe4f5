#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8 everywhere; here they are taken apart into characters.
namespace engine::utf8 {

// Bytes that are no UTF-8 become U+FFFD, one each.
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view characters);

size_t count(std::string_view text);
// The first `characters` of the text; the text itself when it has no more.
std::string_view first(std::string_view text, size_t characters);

}   // namespace engine::utf8
