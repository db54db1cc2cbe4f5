/*
 * Builds a string from a printf format in two passes, the first only to learn its length.
 */
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/AdTexts.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>

namespace ad {

std::string formatted(const char* format, ...) {
    va_list arguments, again;
    va_start(arguments, format);
    va_copy(again, arguments);
    // An encoding error, reported as a negative length, gives an empty text.
    std::string text(size_t(std::max(std::vsnprintf(nullptr, 0, format, arguments), 0)), '\0');
    std::vsnprintf(text.data(), text.size() + 1, format, again);
    va_end(again);
    va_end(arguments);
    return text;
}

}   // namespace ad
