/*
 * Checks what scripts can rely on: the registered agent type, the tree files among the game's
 * assets and the lookup of file paths. The first two tests use the fixture's manager, and the
 * second also collects log lines, so a tree that loads with a complaint fails too. The last test
 * opens files directly through a file manager of its own.
 */
#include "game/zyream/script/ZyrBehaviorLoader.h"
#include "tests/zyream/script/Scripts.h"

#include <filesystem>

using namespace engine;

namespace {

using Vocabulary = ScriptTest;

TEST_F(Vocabulary, isWhatTreeFilesKnow) {
    run("");   // the first tree has everything described
    const auto& kinds = behaviac::AgentMeta::GetAgentMetas();
    ASSERT_TRUE(kinds.contains("zyr::ZyrBehaviacTree"));
    EXPECT_EQ(kinds.at("zyr::ZyrBehaviacTree").properties().size(), 5u);
    EXPECT_EQ(kinds.at("zyr::ZyrBehaviacTree").methods().size(), 116u);
    for (const char* type :
         {"behaviac::Agent", "vector<behaviac::Agent>", "zyr::ZyrBehaviacTree", "vector<zyr::ZyrBehaviacTree>"})
        EXPECT_TRUE(behaviac::AgentMeta::TypeNameIsRegistered(type)) << type;
}

// The resources of the game name what they want; a misspelt word is found here and not by a player.
TEST_F(Vocabulary, readsTheScriptsOfTheGame) {
    std::vector<std::string> logged;
    setLogSink([&](const std::string& line) { logged.push_back(line); });
    files().addSearchPath(ASSETS "/");
    int count = 0;
    for (const auto& entry : std::filesystem::directory_iterator(ASSETS)) {
        const std::string name = entry.path().filename().string();
        if (!name.ends_with(".xml")) continue;
        if (files().text(name).find("<tree agent=\"zyr::ZyrBehaviacTree\"") == std::string::npos) continue;
        // Trees are named without their extension, so "walk.xml" is asked for as "walk".
        EXPECT_TRUE(manager->createBehaviacTree(name.substr(0, name.size() - 4), {}, {})) << name;
        ++count;
    }
    // Without this, a folder with no matching tree would pass unnoticed.
    EXPECT_GT(count, 0);
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(Vocabulary, filesAreFoundOnTheSearchPaths) {
    folder.write("menu/intro.xml", "0123456789");
    folder.write("Vorbel_BT/menu/old.xml", "x");
    behaviac::BehaviacFileManager manager;
    // Until a root path is set, paths are looked up below Vorbel_BT, so only old.xml is found.
    EXPECT_EQ(manager.FileOpen("/menu/intro.xml", 0), nullptr);
    behaviac::IFile* old = manager.FileOpen("/menu/old.xml", 0);
    EXPECT_TRUE(old);
    manager.FileClose(old);

    manager.setRootPath("");
    behaviac::IFile* file = manager.FileOpen("/menu/intro.xml", 0);
    ASSERT_TRUE(file);
    std::string read;
    for (int i = 0; i < 4; ++i) {
        // The fifth byte stays zero and ends the text. Read answers 1 even for the short "89" and
        // the empty part after it, so its result doesn't tell the end.
        char part[5] = "";
        EXPECT_EQ(file->Read(part, 4), 1u);
        read += std::string(part) + "|";
    }
    EXPECT_EQ(read, "0123|4567|89||");
    manager.FileClose(file);
}

}   // namespace
