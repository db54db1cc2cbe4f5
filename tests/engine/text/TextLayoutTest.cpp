/*
 * Arranges texts with a font whose characters are all one point wide, so that line breaks, reading
 * order and the choice of fonts can be checked as plain strings. A text goes through the layout,
 * and its glyphs are read back line by line and joined with "|". The UTF-8 functions that turn the
 * result into text again have a test of their own at the end.
 */
#include "engine/text/TextLayout.h"
#include "engine/text/Utf8.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// Every character is one point wide, and its glyph has its own number: a layout can be read back as text.
class PlainFont : public Font {
public:
    explicit PlainFont(bool (*has)(char32_t)) : _has(has) {}
    bool has(char32_t c) const override { return _has(c); }
    Line line(float) const override { return {1, 1}; }
    // The character itself serves as the glyph's number. The run is passed on in the order of the
    // text even when it reads from right to left, so the reversed order the tests expect has to
    // come from the layout.
    void shape(std::u32string_view text, const Run& run, float, std::vector<ShapedGlyph>& glyphs) const override {
        for (size_t i = run.from; i < run.to; ++i) glyphs.push_back({text[i], uint32_t(i), 1, {}});
    }
    GlyphPicture picture(uint32_t, float, float, GlyphAtlas&) const override { return {}; }

private:
    // A plain function pointer, so only lambdas without captures can be given.
    bool (*_has)(char32_t);
};

struct Arranged {
    RefPtr<Font> font = RefPtr<Font>::adopt(new PlainFont([](char32_t) { return true; }));
    TextLayout layout;

    // The widest line is given in characters, as each is one point wide; 0 means no limit. The
    // font size of 10 has no effect with this font.
    std::string lines(std::string_view text, float widest) {
        layout.arrange(text, font, {}, 10, widest);
        std::string all;
        for (const TextLayout::Line& line : layout.lines) {
            std::u32string characters;
            for (size_t i = line.from; i < line.to; ++i) characters += char32_t(layout.glyphs[i].id);
            all += (all.empty() ? "" : "|") + utf8::encode(characters);
        }
        return all;
    }
};

TEST(TextLayout, breaksLinesWhereAReaderWould) {
    struct Case {
        const char *what, *text;
        float widest;
        const char* lines;
    };
    // At a width of 2 "你好" would fill the first line, but the comma may not begin the next one, so
    // "好" moves down with it. At 3 the opening bracket would still fit behind "花园", yet it goes
    // down to the word it opens.
    for (const auto& c : {
             Case{"no limit", "one two\nthree", 0, "one two|three"},
             Case{"at blanks, which go", "one two three", 7, "one two|three"},
             Case{"a blank that no longer fits doesn't count", "one two", 3, "one|two"},
             Case{"several blanks", "one   two", 4, "one|two"},
             Case{"empty lines stay", "a\n\nb\n", 9, "a||b|"},
             Case{"a word wider than a line", "abcdefgh ij", 3, "abc|def|gh|ij"},
             Case{"a line narrower than a letter", "abc", 0.5f, "a|b|c"},
             Case{"between Chinese characters", "欢迎来到花园", 4, "欢迎来到|花园"},
             Case{"a comma stays with its word", "你好，世界", 2, "你|好，|世界"},
             Case{"an opening bracket too", "花园（大）", 3, "花园|（大）"},
             Case{"nor does a line begin with a small kana", "パーティー", 3, "パー|ティー"},
             Case{"Korean words stay whole", "정말 예쁜 집이네요!", 8, "정말 예쁜|집이네요!"},
             Case{"a French sign stays with its word", "On y va ?", 7, "On y|va ?"},
             Case{"line ends of other systems", "a\r\nb", 0, "a|b"},
         }) {
        SCOPED_TRACE(c.what);
        // A new layout for each case, so nothing is left over from the one before.
        EXPECT_EQ(Arranged().lines(c.text, c.widest), c.lines);
    }
}

TEST(TextLayout, tellsWhenItHadToCutAWord) {
    Arranged text;
    text.lines("Confidentialité", 9);
    EXPECT_TRUE(text.layout.cutsAWord);
    // The same layout is used again, so the mark of the first text has to be cleared. Breaking
    // between Chinese characters doesn't count as a cut.
    text.lines("one two 欢迎来到花园", 4);
    EXPECT_FALSE(text.layout.cutsAWord);
}

TEST(TextLayout, letsEachScriptGoItsWay) {
    struct Case {
        const char *what, *text;
        float widest;
        const char* lines;   // as they stand on the screen, from left to right
    };
    // Lines are broken in reading order first and turned round afterwards: in the last case the
    // first two letters stay on the upper line, and each line is reversed by itself. In the number
    // 12.5 the digits keep their order while the letters around it change sides.
    for (const auto& c : {
             Case{"a word in an English text", "say \u05d0\u05d1\u05d2 now", 0, "say \u05d2\u05d1\u05d0 now"},
             Case{"two words keep their order", "a \u05d0\u05d1 \u05d2\u05d3 b", 0, "a \u05d3\u05d2 \u05d1\u05d0 b"},
             Case{"a number goes left to right", "\u0627\u0628 12.5 \u062a", 0, "\u062a 12.5 \u0628\u0627"},
             Case{"the full stop ends a sentence", "\u0627\u0628.", 0, ".\u0628\u0627"},
             Case{"an English word in it", "\u0627 go on \u0628", 0, "\u0628 go on \u0627"},
             Case{"lines are read downwards", "\u0627\u0628 \u062a\u062b", 2, "\u0628\u0627|\u062b\u062a"},
         }) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(Arranged().lines(c.text, c.widest), c.lines);
    }
}

TEST(TextLayout, takesMissingCharactersFromTheFirstFallbackThatHasThem) {
    // U+0411 is in neither of the first two ranges, so only the last font has it. The last font
    // has "花" too, but the Chinese one comes earlier in the list.
    const auto latin = RefPtr<Font>::adopt(new PlainFont([](char32_t c) { return c < 0x300; }));
    const auto chinese = RefPtr<Font>::adopt(new PlainFont([](char32_t c) { return c >= 0x4E00; }));
    const auto late = RefPtr<Font>::adopt(new PlainFont([](char32_t) { return true; }));
    TextLayout layout;
    layout.arrange("a花\u0411", latin, {latin, chinese, late}, 10, 0);
    ASSERT_EQ(layout.glyphs.size(), 3u);
    EXPECT_EQ(layout.glyphs[0].font, latin);
    EXPECT_EQ(layout.glyphs[1].font, chinese);
    EXPECT_EQ(layout.glyphs[2].font, late);
}

TEST(Utf8, survivesBrokenTexts) {
    struct Case {
        const char *what, *text;
        const char32_t* characters;
    };
    // Here each byte that belongs to no valid character gives one U+FFFD: the two bytes left of a
    // cut character give two, the three of a surrogate three.
    for (const auto& c : {
             Case{"all lengths", "a\u00e9花\U0001F600", U"a\u00e9花\U0001F600"},
             Case{"cut off", "a\xE8\x8A", U"a\uFFFD\uFFFD"},
             Case{"a lone follower", "\x80z", U"\uFFFDz"},
             Case{"longer than needed", "\xC0\xAF", U"\uFFFD\uFFFD"},
             Case{"a surrogate", "\xED\xA0\x80", U"\uFFFD\uFFFD\uFFFD"},
         }) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(utf8::decode(c.text), c.characters);
        // Counting must agree with decoding for broken texts too.
        EXPECT_EQ(utf8::count(c.text), std::u32string_view(c.characters).size());
    }
    // The 2 counts characters, not bytes: these two take six bytes.
    EXPECT_EQ(utf8::first("花园 a", 2), "花园");
    EXPECT_EQ(utf8::encode(U"a\u00e9花\U0001F600"), "a\u00e9花\U0001F600");
}

}   // namespace
}   // namespace engine
