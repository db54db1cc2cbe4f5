/*
 * Works out reading levels in stages: characters are sorted into kinds by their HarfBuzz category,
 * marks take the kind of what they follow, signs are pulled into numbers, and one run over the
 * text sets the levels and settles the neutral stretches. Text without a character from a
 * right-to-left block leaves early.
 */
#include "engine/text/Direction.h"

#include <hb.h>

#include <algorithm>

namespace engine {

namespace {

enum class Kind : uint8_t { left, right, digit, mark, neutral };

// Goes by block alone, so an Arabic digit such as U+0660 counts too; kindOf asks for the category
// first and calls that a digit.
bool isRightToLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFF00) ||
           (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
}

Kind kindOf(char32_t c) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), c)) {
    case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER: return Kind::digit;
    case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT: return Kind::mark;
    case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
    case HB_UNICODE_GENERAL_CATEGORY_LETTER_NUMBER:
    case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK: return isRightToLeft(c) ? Kind::right : Kind::left;
    default: return Kind::neutral;
    }
}

bool isLetter(Kind kind) {
    return kind == Kind::left || kind == Kind::right;
}

// What belongs to a number: the point in 12.5, the sign in -3 and 50%.
void joinNumbers(std::u32string_view text, std::vector<Kind>& kinds) {
    const auto digitAt = [&](size_t i) { return i < kinds.size() && kinds[i] == Kind::digit; };
    for (size_t i = 0; i < kinds.size(); ++i) {
        // Works in place from the left: in "5%%" both signs join, since the first is a digit by
        // then, while in "--3" only the second does.
        if (kinds[i] != Kind::neutral) continue;
        const bool after = i > 0 && digitAt(i - 1), before = digitAt(i + 1);
        const bool between = std::u32string_view(U".,:/").find(text[i]) != text.npos;
        const bool beside = std::u32string_view(U"%$€£¥#+-°").find(text[i]) != text.npos;
        if ((between && after && before) || (beside && (after || before))) kinds[i] = Kind::digit;
    }
}

}   // namespace

std::vector<uint8_t> directionLevels(std::u32string_view text) {
    if (std::none_of(text.begin(), text.end(), isRightToLeft)) return {};

    std::vector<Kind> kinds(text.size());
    std::transform(text.begin(), text.end(), kinds.begin(), kindOf);
    // In ascending order, so a whole row of marks inherits; one at the very start stays a mark and
    // is treated as neutral.
    for (size_t i = 1; i < kinds.size(); ++i)
        if (kinds[i] == Kind::mark) kinds[i] = kinds[i - 1];
    joinNumbers(text, kinds);

    const Kind base = goesRightToLeft(text) ? Kind::right : Kind::left;
    const uint8_t baseLevel = base == Kind::right ? 1 : 0;
    // Left-to-right text needs an even level, so inside a right-to-left paragraph at 1 it gets 2.
    const uint8_t leftLevel = baseLevel ? 2 : 0;

    // Neutral characters go with their neighbours when both agree, else with the paragraph.
    std::vector<uint8_t> levels(text.size(), baseLevel);
    Kind last = base;   // the last letter's; a number goes with it
    size_t neutrals = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!isLetter(kinds[i]) && kinds[i] != Kind::digit) continue;
        const Kind side = kinds[i] == Kind::digit ? last : kinds[i];
        // In a left-to-right paragraph, "a", blank, two Hebrew letters, blank, "12", blank, "c"
        // get 0 0 1 1 1 2 2 0 0. The second blank is filled because the number goes with the
        // letters before it; the others keep the base level.
        if (side == last) std::fill(&levels[neutrals], &levels[i], side == Kind::right ? 1 : leftLevel);
        levels[i] = kinds[i] == Kind::digit && last == Kind::right ? 2 : side == Kind::right ? 1 : leftLevel;
        last = side;
        neutrals = i + 1;
    }
    return levels;
}

bool goesRightToLeft(std::u32string_view text) {
    // Digits and signs don't count, and text without a letter goes left to right.
    const auto first = std::ranges::find_if(text, isLetter, kindOf);
    return first != text.end() && kindOf(*first) == Kind::right;
}

}   // namespace engine
