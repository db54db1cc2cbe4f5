/*
 * Splits the text of a list, such as "3:1|2|3|", into items and writes addresses as text.
 * readItems() checks the count, finds where each item ends and leaves reading it to the caller's
 * function.
 */
#include "kits/behaviac/ValueText.h"

#include "kits/behaviac/Log.h"

#include <cstdio>

namespace behaviac {

namespace {

// Where the item that begins at `start` ends: at the next bar, or behind the brace that closes it.
size_t itemEnd(const std::string& text, size_t start) {
    // Bars within braces belong to the item: in "{1|2}|3" from 0 the end is 5, not 2. Without a
    // closing brace the next bar counts.
    const size_t bar = std::min(text.find('|', start), text.size());
    if (text.compare(start, 1, "{") != 0) return bar;
    int open = 0;
    for (size_t i = start; i < text.size(); ++i) {
        if (text[i] == '{') ++open;
        if (text[i] == '}' && --open == 0) return i + 1;
    }
    return bar;
}

}   // namespace

bool readItems(const std::string& text, const std::function<bool(const std::string&)>& append) {
    const size_t colon = text.find_first_not_of("0123456789");
    const std::string count = text.substr(0, colon);
    const bool isZero = !count.empty() && count.find_first_not_of('0') == std::string::npos;
    // A zero count is enough, even without a colon. Other counts aren't compared with the number
    // of items.
    if (isZero) return true;
    if (count.empty() || colon == std::string::npos || text[colon] != ':') {
        writeLog("Fail read container count from behaviac::string");
        return false;
    }

    size_t separator = colon;
    do {
        const size_t start = separator + 1;
        const size_t end = itemEnd(text, start);
        if (!append(text.substr(start, end - start))) {
            writeLog("Fail read container from behaviac::string at position " + std::to_string(separator));
            return false;
        }
        // A bar at the very end begins no further item.
        separator = text.find('|', end);
    } while (separator != std::string::npos && separator + 1 < text.size());
    return true;
}

std::string addressText(const void* address) {
    char text[32];
    std::snprintf(text, sizeof text, "0x%p", address);
    return text;
}

}   // namespace behaviac
