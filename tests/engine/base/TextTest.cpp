/*
 * Pins down the edge cases of splitting and replacing text and of taking paths apart, by comparing
 * results for short inputs.
 */
#include "engine/base/Text.h"

#include "engine/files/Paths.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Text, splitsWithAndWithoutEmptyPieces) {
    using Pieces = std::vector<std::string>;
    struct Case {
        const char *text, *separator;
        Pieces kept, withoutLast, withoutAny;
    };
    for (const auto& c : {
             // dropLast removes the empty piece at the end but keeps those at the start and in the
             // middle. An empty text is one empty piece, and an empty separator splits nothing.
             Case{",a,,b,", ",", {"", "a", "", "b", ""}, {"", "a", "", "b"}, {"a", "b"}},
             Case{"", ",", {""}, {}, {}},
             Case{"a||b|c", "||", {"a", "b|c"}, {"a", "b|c"}, {"a", "b|c"}},
             Case{"ab", "", {"ab"}, {"ab"}, {"ab"}},
         }) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(split(c.text, c.separator), c.kept);
        EXPECT_EQ(split(c.text, c.separator, EmptyPieces::dropLast), c.withoutLast);
        EXPECT_EQ(split(c.text, c.separator, EmptyPieces::drop), c.withoutAny);
    }
}

TEST(Text, neverReplacesInWhatItHasPutIn) {
    // The search goes on behind the inserted text; otherwise the new @ would be found again
    // without end.
    EXPECT_EQ(replaceAll("@ and @", "@", "@@"), "@@ and @@");
    EXPECT_EQ(replaceAll("ab", "", "x"), "ab");
}

TEST(Paths, takeNoDotOfAFolderForAnEnding) {
    EXPECT_EQ(paths::withoutEnding("v1.2/shop"), "v1.2/shop");
    EXPECT_EQ(paths::withoutEnding("v1.2/shop.hd.png"), "v1.2/shop.hd");
    // The sheet's name loses .hd as well, while withoutEnding takes off only the last ending.
    EXPECT_EQ(paths::sheetOfPicture("v1.2/shop.hd.png"), "v1.2/shop.plist");
    EXPECT_EQ(paths::folderOf("shop.png") + "|" + paths::fileOf("v1.2/"), "|");
}
