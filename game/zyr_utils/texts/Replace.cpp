/*
 * Replaces text in place, either until nothing is left to replace or in one pass with a count.
 */
#include "game/zyr_utils/texts/Replace.h"

#include "engine/base/Text.h"

namespace zyrutils {

std::string& replace_all(std::string& text, const std::string& from, const std::string& to) {
    if (to.find(from) != to.npos) return text = engine::replaceAll(text, from, to);
    // Searches from the start each time: "aaaa" with "aa" to "a" ends as "a".
    for (size_t at; (at = text.find(from)) != text.npos;) text.replace(at, from.size(), to);
    return text;
}

int replace_all_2(std::string& text, const std::string& from, const std::string& to) {
    // Two finds cut the text into three pieces.
    const int count = int(engine::split(text, from).size()) - 1;
    text = engine::replaceAll(text, from, to);
    return count;
}

}   // namespace zyrutils
