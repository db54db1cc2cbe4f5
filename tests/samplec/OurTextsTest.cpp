#include "samples/compiler/Modules.h"
#include "samples/compiler/Source.h"

#include <gtest/gtest.h>

#include <regex>
#include <set>

// The compiler lets English stand in for a missing language, and looks up only the keys that scenes name.
namespace {

const samples::Modules kModules(PROJECT "/samples");

TEST(OurTexts, standInEveryLanguage) {
    const samples::Value table = kModules.joined("texts.json");
    std::set<std::string> languages;
    for (const auto& [key, texts] : table.members())
        for (const auto& [language, text] : texts.members()) languages.insert(language);
    ASSERT_GT(languages.size(), 1u);

    for (const auto& [key, texts] : table.members())
        for (const std::string& language : languages)
            EXPECT_NE(texts.textOr(language, ""), "") << key << " lacks " << language;
}

TEST(OurTexts, areThereForAllKeysThatTablesName) {
    const samples::Value table = kModules.joined("texts.json");
    struct Case {
        const char *what, *folder, *file, *key;
    };
    for (const auto& c : {
             Case{"dialogues", "tables", ".pb.txt", R"re(words: "([^"]+)")re"},
             Case{"bubbles", "tables", ".pb.txt", R"re(content: "([^"]+)")re"},
             Case{"words in the dark", "tables", ".pb.txt", R"re(key: "文本" value: "([^"]+)")re"},
             Case{"speakers", "tables", "人物立绘配置.pb.txt", R"re(\bname: "([^"]+)")re"},
             Case{"tasks", "tables", "taskChain.pb.txt", R"re(nodeName: "([^"]+)" type: "MAIN")re"},
             Case{"days", "tables", "taskChain.pb.txt", R"re(SectionMap .* nodeName: "([^"]+)" groupId)re"},
             Case{"lessons", "plain", "game_tutorial_config.json", R"re("desc_content": "([^"]+)")re"},
             Case{"players' names", "plain", "randomNames.json", R"re("([^"]+)")re"},
         }) {
        SCOPED_TRACE(c.what);
        const std::regex key(c.key);
        int named = 0;
        for (const std::string& file : kModules.files(c.folder)) {
            if (!file.ends_with(c.file)) continue;
            const std::string source = samples::readFile(file);
            for (std::sregex_iterator use(source.begin(), source.end(), key), end; use != end; ++use, ++named)
                EXPECT_TRUE(table.find(use->str(1))) << file << " names " << use->str(1);
        }
        EXPECT_GT(named, 0);
    }
}

}   // namespace
