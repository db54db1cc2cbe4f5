#pragma once

#include "engine/base/Bytes.h"

#include <string>
#include <string_view>

// Any thread.
namespace engine::codec {

std::string md5(ByteSpan bytes);   // 32 lower-case hex digits
inline std::string md5(std::string_view text) {
    return md5(asBytes(text));
}
std::string md5File(std::string_view name);   // "" for an empty or unreadable file

std::string toBase64(ByteSpan bytes);
Bytes fromBase64(std::string_view text);   // empty when it is none

Bytes inflate(ByteSpan bytes, size_t limit = size_t(1) << 30);   // gzip or zlib by its header; empty on failure
Bytes deflate(ByteSpan bytes, bool gzip = false);

}   // namespace engine::codec
