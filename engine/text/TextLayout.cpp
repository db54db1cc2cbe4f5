/*
 * Turns a text into lines of placed glyphs. The text is cleaned and split at its line breaks; each
 * paragraph gets a font, a script and a direction level for each character, stretches that agree
 * in all three are shaped together, and the glyphs are then cut into lines. Until the cutting they
 * stand in reading order; place() puts each line into the order on the screen and appends it to
 * the layout. Where a line stands vertically is left to the caller.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/Direction.h"
#include "engine/text/Utf8.h"

#include <hb.h>

#include <algorithm>

namespace engine {

namespace {

bool isBlank(char32_t c) {
    return c == ' ' || c == 0x3000 || c == 0x200B;
}

// Characters between which a line may break without a blank. Korean has blanks between its words.
bool isIdeograph(char32_t c) {
    // The ranges also take in kana and full-width forms. Korean syllables begin at 0xAC00, outside
    // all of them; the single letters lie inside and are taken out here.
    const bool isKoreanLetter = c >= 0x3130 && c < 0x3190;
    return (c >= 0x2E80 && c < 0xA4D0 && !isKoreanLetter) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

bool staysWithPrevious(char32_t c) {
    constexpr std::u32string_view kSigns = U"、。，．：；！？）】」』〉》〕］｝・ー〜～％…‥,.:;!?)]}%”’々ゝゞヽヾ"
                                           U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
    return kSigns.find(c) != kSigns.npos;
}

// As French writes them: "Prêts ? Un, deux …".
bool staysDespiteBlank(char32_t c) {
    return std::u32string_view(U"!?:;…%—").find(c) != std::u32string_view::npos;
}

bool staysWithNext(char32_t c) {
    return std::u32string_view(U"（【「『〈《〔［｛([{“‘$¥").find(c) != std::u32string_view::npos;
}

// In "ab cd" a line may break only before the c; in "漢字。" it may break before 字 but not before the
// full stop.
bool mayBreakBetween(char32_t before, char32_t after) {
    if (isBlank(after)) return false;   // blanks hang at the end of their line
    if (isBlank(before)) return !staysDespiteBlank(after);
    return (isIdeograph(before) || isIdeograph(after)) && !staysWithPrevious(after) && !staysWithNext(before);
}

// One paragraph on its way from characters to lines.
class Paragraph {
public:
    // The order matters, as shape() needs fonts and scripts. There must be at least one font,
    // because characters that none has fall to the first.
    Paragraph(TextLayout& layout, std::u32string_view text, const RefVector<Font>& fonts, float size) :
        _layout(layout), _text(text), _fonts(fonts), _size(size), _levels(directionLevels(text)) {
        chooseFonts();
        chooseScripts();
        shape();
    }

    void breakInto(float widest) {
        size_t start = 0;
        do {
            // Each end lies beyond its start, so the loop comes to an end; an empty paragraph runs
            // once and gives an empty line.
            const size_t end = widest > 0 ? endOfLine(start, widest) : _glyphs.size();
            // Blanks are dropped only where a line was wrapped; at the end of the paragraph they
            // stay and count in the width.
            size_t visible = end;
            if (end < _glyphs.size()) {
                // endOfLine() stops at a forbidden place only when the line has no allowed one.
                if (!mayBreakBetween(characterOf(end - 1), characterOf(end))) _layout.cutsAWord = true;
                while (visible > start && isBlank(characterOf(visible - 1))) --visible;
            }
            place(start, visible);
            start = end;
        } while (start < _glyphs.size());
    }

private:
    uint8_t levelAt(size_t character) const { return _levels.empty() ? 0 : _levels[character]; }
    char32_t characterOf(size_t glyph) const { return _text[_glyphs[glyph].character]; }

    void chooseFonts() {
        _fontOf.resize(_text.size());
        for (size_t i = 0; i < _text.size(); ++i) {
            const auto has = [&](const RefPtr<Font>& font) { return font->has(_text[i]); };
            const uint8_t previous = i > 0 ? _fontOf[i - 1] : 0;
            const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), _text[i]);
            // Invisible characters and marks stay with what they belong to.
            if (category == HB_UNICODE_GENERAL_CATEGORY_FORMAT ||
                (category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK && _fonts[previous]->has(_text[i]))) {
                _fontOf[i] = previous;
                continue;
            }
            const auto found = std::find_if(_fonts.begin(), _fonts.end(), has);
            _fontOf[i] = found == _fonts.end() ? 0 : uint8_t(found - _fonts.begin());
        }
    }

    void chooseScripts() {
        _scriptOf.resize(_text.size());
        hb_script_t last = HB_SCRIPT_COMMON;
        for (size_t i = 0; i < _text.size(); ++i) {
            const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), _text[i]);
            if (script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED && script != HB_SCRIPT_UNKNOWN)
                last = script;
            // Signs, digits and blanks take the script before them, so that they don't split a
            // run; at the start of a paragraph they stay common.
            _scriptOf[i] = last;
        }
    }

    void shape() {
        for (size_t from = 0, to; from < _text.size(); from = to) {
            const auto same = [&](size_t i) {
                return _fontOf[i] == _fontOf[from] && _scriptOf[i] == _scriptOf[from] && levelAt(i) == levelAt(from);
            };
            for (to = from + 1; to < _text.size() && same(to);) ++to;
            const Font::Run run{from, to, levelAt(from) % 2 == 1, uint32_t(_scriptOf[from])};
            _fonts[_fontOf[from]]->shape(_text, run, _size, _glyphs);
        }
    }

    // The glyph with which the next line begins.
    size_t endOfLine(size_t start, float widest) const {
        float width = 0;
        size_t lastBreak = start;
        for (size_t i = start; i < _glyphs.size(); ++i) {
            const bool newCharacter = i > start && _glyphs[i].character != _glyphs[i - 1].character;
            if (newCharacter && mayBreakBetween(characterOf(i - 1), characterOf(i))) lastBreak = i;
            width += _glyphs[i].advance;
            // Half a hundredth: a text fits into the size that it was measured at.
            if (width <= widest + 0.005f || isBlank(characterOf(i))) continue;
            // With glyphs 10 wide and 50 to fill, "abc defg" overflows at the e and goes back to
            // the d; "abcdefg" has no break and is cut before the f.
            if (lastBreak > start) return lastBreak;
            // The first character stays even if it is wider than the line, so each line gets at
            // least one, and the glyphs of one character are not parted.
            if (newCharacter) return i;
        }
        return _glyphs.size();
    }

    // Glyphs are kept in the order of reading; here they get the order on the screen: each stretch of a level or above
    // is turned round, from the highest level down.
    void place(size_t from, size_t to) {
        _order.resize(to - from);
        for (size_t i = 0; i < _order.size(); ++i) _order[i] = from + i;
        const auto level = [&](size_t glyph) { return levelAt(_glyphs[glyph].character); };
        // With levels 1 1 1 1 2 2, the glyphs 0 to 5 become 0 1 2 3 5 4 and then 4 5 3 2 1 0: the
        // stretch of level 2 is turned twice and reads forwards again.
        for (uint8_t turned = _levels.empty() ? 0 : 2; turned > 0; --turned) {
            for (auto begin = _order.begin(); begin != _order.end();) {
                begin = std::find_if(begin, _order.end(), [&](size_t glyph) { return level(glyph) >= turned; });
                const auto end = std::find_if(begin, _order.end(), [&](size_t glyph) { return level(glyph) < turned; });
                std::reverse(begin, end);
                begin = end;
            }
        }

        // The direction is that of the whole paragraph, so that its wrapped lines begin at the
        // same side.
        TextLayout::Line line{_layout.glyphs.size(), 0, 0, !_levels.empty() && goesRightToLeft(_text)};
        for (const size_t i : _order) {
            const ShapedGlyph& glyph = _glyphs[i];
            Font* font = _fonts[_fontOf[glyph.character]];
            _layout.glyphs.push_back({font, glyph.id, Vec2(line.width, 0) + glyph.offset});
            line.width += glyph.advance;
        }
        line.to = _layout.glyphs.size();
        _layout.width = std::max(_layout.width, line.width);
        _layout.lines.push_back(line);
    }

    TextLayout& _layout;
    std::u32string_view _text;
    const RefVector<Font>& _fonts;
    float _size;
    std::vector<uint8_t> _levels, _fontOf;   // for each character
    std::vector<hb_script_t> _scriptOf;
    std::vector<ShapedGlyph> _glyphs;
    std::vector<size_t> _order;
};

}   // namespace

void TextLayout::arrange(std::string_view text, Font* font, const RefVector<Font>& fallbacks, float size,
                         float widest) {
    glyphs.clear();
    lines.clear();
    fonts.clear();
    width = 0;
    cutsAWord = false;
    if (font) fonts.push(font);
    for (const auto& fallback : fallbacks) {
        // Fallbacks follow a bold font in bold. The main font may be a fallback itself and is not
        // listed twice.
        Font* alike = font && font->isBold() ? fallback->bolder() : fallback.get();
        if (!fonts.contains(alike)) fonts.push(alike);
    }

    std::u32string characters = utf8::decode(text);
    // Must come before the next step, which would drop tabs as control characters. That step also
    // drops \r, so \r\n is one line break.
    std::replace(characters.begin(), characters.end(), U'\t', U' ');
    std::erase_if(characters, [](char32_t c) { return (c < 0x20 && c != '\n') || c == 0x7F; });
    // Runs once more when start reaches the very end, so an empty text has one line and "a\n" has
    // two.
    for (size_t start = 0; start <= characters.size();) {
        const size_t end = std::min(characters.find(U'\n', start), characters.size());
        const auto paragraph = std::u32string_view(characters).substr(start, end - start);
        // Without any font the lines are still counted, but they stay empty.
        if (fonts.empty())
            lines.push_back({0, 0, 0});
        else
            Paragraph(*this, paragraph, fonts, size).breakInto(widest);
        start = end + 1;
    }
}

}   // namespace engine
