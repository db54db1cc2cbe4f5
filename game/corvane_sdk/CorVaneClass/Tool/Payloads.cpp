// How CorvaneTool's texts travel: packed, in letters that any address and form accepts, and stirred.

#include "engine/files/Codec.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

#include <algorithm>
#include <utility>

using engine::Bytes;

namespace {

constexpr size_t kGroup = 10;   // letters that follow each filler

// What a few bytes from outside may grow to.
constexpr size_t kLargest = size_t(64) << 20;

void toSafeLetters(std::string& text) {
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
}

void fromSafeLetters(std::string& text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
}

void swapNeighbours(std::string& text) {
    for (size_t i = 0; i + 1 < text.size(); i += 2) std::swap(text[i], text[i + 1]);
}

std::string_view untilZero(std::string_view text) {
    return text.substr(0, text.find('\0'));
}

std::string unpack(std::string_view base64) {
    const Bytes bytes = engine::codec::inflate(engine::codec::fromBase64(untilZero(base64)), kLargest);
    return std::string(engine::asText(bytes));
}

}   // namespace

std::string CorvaneTool::encrypt(const std::string& text) {
    std::string packed = engine::codec::toBase64(engine::codec::deflate(engine::asBytes(untilZero(text)), true));
    swapNeighbours(packed);
    toSafeLetters(packed);
    std::string stirred;
    for (size_t i = 0; i < packed.size(); i += kGroup) stirred += randomString(1) + packed.substr(i, kGroup);
    return stirred;
}

std::string CorvaneTool::decrypt(const std::string& text) {
    std::string packed;
    for (size_t i = 0; i < text.size(); ++i) {
        if (i % (kGroup + 1) != 0) packed += text[i];
    }
    fromSafeLetters(packed);
    swapNeighbours(packed);
    return unpack(packed);
}

std::string CorvaneTool::compress(const std::string& text) {
    std::string packed = engine::codec::toBase64(engine::codec::deflate(engine::asBytes(text)));
    toSafeLetters(packed);
    return packed;
}

std::string CorvaneTool::decompress(const std::string& text) {
    std::string packed = text;
    fromSafeLetters(packed);
    return unpack(packed);
}
