/*
 * Copies a randomly chosen sample and harms the copy in place, one to three times in a row. All
 * choices are drawn from the caller's generator, so equal samples and an equal generator state
 * give equal bytes. The helpers count on at least one byte being there, which the loop in
 * damaged() checks before each of them; the list of samples must not be empty either.
 */
#include "tests/broken/Damage.h"

#include <algorithm>
#include <string_view>

using engine::Bytes;

namespace {

// Gives 0 to end - 1. An end of 0 gives 0, as the remainder would divide by zero.
size_t below(size_t end, std::mt19937& chance) {
    return end ? chance() % end : 0;
}

void turnBits(Bytes& bytes, std::mt19937& chance) {
    for (size_t i = below(8, chance) + 1; i-- > 0;) bytes[below(bytes.size(), chance)] ^= uint8_t(1 << chance() % 8);
}

void cut(Bytes& bytes, std::mt19937& chance) {
    // The new length is below the old one, so at least one byte goes and possibly all of them,
    // which ends the loop in damaged() early.
    bytes.resize(below(bytes.size(), chance));
}

void takeOut(Bytes& bytes, std::mt19937& chance) {
    // With 100 bytes and a start of 90, length is at most 9; it is never above 63 and may be 0.
    const size_t start = below(bytes.size(), chance),
                 length = below(std::min<size_t>(64, bytes.size() - start), chance);
    bytes.erase(bytes.begin() + long(start), bytes.begin() + long(start + length));
}

void repeat(Bytes& bytes, std::mt19937& chance) {
    const size_t start = below(bytes.size(), chance), length = below(bytes.size() - start, chance);
    // A copy, because inserting into a vector invalidates iterators into it.
    const Bytes part(bytes.begin() + long(start), bytes.begin() + long(start + length));
    const size_t times = below(4, chance) + 1, place = below(bytes.size(), chance);
    for (size_t i = 0; i < times; ++i) bytes.insert(bytes.begin() + long(place), part.begin(), part.end());
}

// Lengths, counts and offsets in binary files.
void blowUpNumber(Bytes& bytes, std::mt19937& chance) {
    static constexpr uint64_t kNumbers[] = {0,        1,       0x7F,       0x80,       0xFF,
                                            0x7FFF,   0xFFFF,  0x7FFFFFFF, 0x80000000, 0xFFFFFFFF,
                                            0xFFFFFF, 0x10000, UINT64_MAX, INT64_MAX};
    // One time in four the number is lowered by up to 15, to land just beside a limit. 0 and 1 can
    // wrap round to huge values.
    const uint64_t number = kNumbers[below(std::size(kNumbers), chance)] - (chance() % 4 == 0 ? chance() % 16 : 0);
    const size_t width = size_t(1) << chance() % 4, start = below(bytes.size(), chance);
    const bool bigEnd = chance() % 2;
    // 0x10000 at width 4 becomes 00 01 00 00 with the big end first, else 00 00 01 00. A number
    // that starts near the end of the bytes is cut off there.
    for (size_t i = 0; i < width && start + i < bytes.size(); ++i) {
        bytes[start + i] = uint8_t(number >> 8 * (bigEnd ? width - 1 - i : i));
    }
}

// The same in texts.
void blowUpDigits(Bytes& bytes, std::mt19937& chance) {
    static constexpr std::string_view kNumbers[] = {
        "-1", "0", "2147483648", "99999999999999999999", "1e999", "-0.0", "1e-99", "4294967295", "nan", ""};
    const auto isDigit = [](uint8_t c) { return c >= '0' && c <= '9'; };
    const auto from = bytes.begin() + long(below(bytes.size(), chance));
    // A search that starts inside "300" at its second digit keeps the 3 and replaces "00". If no
    // digit follows, both iterators are the end and the number is appended.
    const auto start = std::find_if(from, bytes.end(), isDigit);
    const auto end = std::find_if_not(start, bytes.end(), isDigit);
    const std::string_view number = kNumbers[below(std::size(kNumbers), chance)];
    const auto place = bytes.erase(start, end);
    bytes.insert(place, number.begin(), number.end());
}

}   // namespace

Bytes damaged(const std::vector<Bytes>& samples, std::mt19937& chance) {
    // Ways that are listed twice are drawn twice as often.
    static constexpr void (*kWays[])(Bytes&, std::mt19937&) = {turnBits, turnBits,     blowUpNumber, blowUpNumber,
                                                               cut,      blowUpDigits, takeOut,      repeat};
    Bytes bytes = samples[below(samples.size(), chance)];
    for (size_t i = below(3, chance) + 1; i-- > 0 && !bytes.empty();) {
        kWays[below(std::size(kWays), chance)](bytes, chance);
    }
    return bytes;
}
