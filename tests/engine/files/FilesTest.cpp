/*
 * Runs Files over two temporary folders, a package whose files are named with "assets/" in front
 * and a folder for writing, and compares the paths and bytes that come back. The fixture fills the
 * package before it makes Files; the tests then add search paths, set hooks or write straight into
 * the folders. Some lookups are made before and after a change on disk, so that an outdated answer
 * would show. The last test lowers the file size limit of the whole process and has to put it
 * back.
 */
#include "engine/files/Files.h"

#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <csignal>
#include <sys/resource.h>

using namespace engine;

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest() {
        package.write("ui/a.png", "packaged a");
        package.write("ui/b.png", "packaged b");
        package.write("top.txt", "top");
        package.write("store/x.bin", "hidden");
        files = std::make_unique<Files>(package.path(), saves.path());
    }

    TempFolder package, saves;
    std::unique_ptr<Files> files;
};

}   // namespace

TEST_F(FilesTest, findsNamesOnTheSearchPaths) {
    files->addSearchPath("ui");
    // The true puts this path in front of "ui", which is why b.png is later found here and not in
    // the package. Its folder doesn't exist yet when it is added.
    files->addSearchPath(saves / "new/", true);
    saves.write("new/b.png", "newer b");
    // An empty path means that no file was found, and a folder such as "ui" counts as none.
    // "../top.txt" is found from the search path "ui", as assets/ui/../top.txt is still inside the
    // package; one more step up leaves it.
    for (const auto& [name, path] : std::initializer_list<std::pair<std::string, std::string>>{
             {"a.png", "assets/ui/a.png"},
             {"b.png", saves / "new/b.png"},
             {"top.txt", "assets/top.txt"},
             {"ui//a.png", "assets/ui/a.png"},
             {"ui/../top.txt", "assets/top.txt"},
             {"assets/ui/b.png", "assets/ui/b.png"},
             {saves / "/new/b.png", saves / "new/b.png"},
             {"ui", ""},
             {"missing", ""},
             {"", ""},
             {"../top.txt", "assets/top.txt"},
             {"../../top.txt", ""},
             {"assets/../../etc/passwd", ""},
         }) {
        EXPECT_EQ(files->fullPath(name), path) << name;
    }
    // The folder of the first path goes before the search paths: a plain lookup of b.png gives the
    // newer one in saves.
    EXPECT_EQ(files->beside("assets/ui/a.png", "b.png"), "assets/ui/b.png");
    EXPECT_EQ(files->beside("a.png", "top.txt"), "assets/top.txt");
    EXPECT_EQ(files->text("b.png"), "newer b");
    // A range that goes past the end is clipped: 100 bytes from offset 1 of "top" are the two that
    // remain.
    EXPECT_EQ(asText(files->range("top.txt", 1, 100)), "op");
    EXPECT_EQ(files->size("top.txt"), 3);
    EXPECT_EQ(files->list("ui"), (std::vector<std::string>{"assets/ui/a.png", "assets/ui/b.png"}));
    EXPECT_TRUE(files->isFolder("ui"));
    EXPECT_FALSE(files->isFolder("top.txt"));
}

TEST_F(FilesTest, givesSearchPathsBackAsTheyWereAdded) {
    // "assets/ui/" is the same folder as "ui" and is dropped, while the others keep the spelling
    // they came with.
    files->setSearchPaths({"ui", "/x", "assets/ui/", "assets/"});
    EXPECT_EQ(files->getSearchPaths(), (std::vector<std::string>{"ui", "/x", "assets/"}));
    // "/x/" is the known "/x", so it moves to the front and takes the new spelling. Adding "ui"
    // again changes nothing.
    files->addSearchPath("/x/", true);
    files->addSearchPath("ui");
    EXPECT_EQ(files->getSearchPaths(), (std::vector<std::string>{"/x/", "ui", "assets/"}));
}

TEST_F(FilesTest, seesWritableFilesComeAndGo) {
    files->addSearchPath(saves.path(), true);
    // Both names are asked for before the files are written without the help of Files, so a
    // remembered miss or an old path would fail below.
    EXPECT_FALSE(files->exists("ui/new.png"));
    EXPECT_EQ(files->fullPath("ui/a.png"), "assets/ui/a.png");
    ASSERT_TRUE(files->createFolder(saves / "ui/deep/"));
    saves.write("ui/new.png", "1");
    saves.write("ui/a.png", "2");
    EXPECT_TRUE(files->exists("ui/new.png"));
    EXPECT_EQ(files->fullPath("ui/a.png"), saves / "ui/a.png");
    // The target exists with "1" in it and is replaced by the "2" of the renamed file.
    EXPECT_TRUE(files->rename(saves / "ui/a.png", saves / "ui/new.png"));
    EXPECT_EQ(files->text("ui/new.png"), "2");
    // The folder goes with all it holds, and then the package's a.png is visible again.
    EXPECT_TRUE(files->removeFolder(saves / "ui"));
    EXPECT_FALSE(files->exists("ui/new.png"));
    EXPECT_EQ(files->fullPath("ui/a.png"), "assets/ui/a.png");
}

TEST_F(FilesTest, makesItsWritableFolder) {
    // Neither "new" nor "player" exists yet. The path comes back with a slash at its end, so a
    // name can be appended directly.
    Files fresh("", saves / "new/player");
    EXPECT_EQ(fresh.getWritablePath(), saves / "new/player/");
    EXPECT_TRUE(fresh.replaceFile(fresh.getWritablePath() + "a", "a"));
}

TEST_F(FilesTest, neverWritesToThePackage) {
    EXPECT_FALSE(files->replaceFile("assets/top.txt", "x"));
    EXPECT_FALSE(files->removeFolder("assets/ui"));
    EXPECT_FALSE(files->createFolder("somewhere"));
    // Even a rename into the writable folder is refused, since it would take the file out of the
    // package.
    EXPECT_FALSE(files->rename("assets/top.txt", saves / "top.txt"));
    EXPECT_EQ(package.read("top.txt"), "top");
}

TEST_F(FilesTest, hooksChangeNamesAndBytes) {
    files->addSearchPath("ui");
    // The package has no ui/c.png: mapName sends that name to another folder and file. The bytes
    // of cached stand in for those on disk, and its null leaves the file to be read; decode then
    // turns "hidden" into "neddih".
    files->setHooks({
        .mapName =
            [](std::string& folder, std::string& file) {
                if (folder + file == "assets/ui/c.png") folder = "assets/store/", file = "x.bin";
            },
        .cached =
            [](const std::string& path) {
                return path == "assets/top.txt" ? std::make_shared<const Bytes>(3, 'c') : nullptr;
            },
        .decode = [](const std::string&, Bytes& bytes) { std::ranges::reverse(bytes); },
    });
    EXPECT_EQ(files->fullPath("c.png"), "assets/store/x.bin");
    EXPECT_EQ(files->beside("assets/ui/a.png", "c.png"), "assets/store/x.bin");
    EXPECT_EQ(files->text("c.png"), "neddih");
    EXPECT_EQ(files->text("top.txt"), "ccc");
}

TEST_F(FilesTest, aFailedSaveLeavesTheOldFile) {
    const std::string path = saves.write("game.dat", "old");
    const auto names = [&] { return files->list(saves.path()).size(); };

    EXPECT_FALSE(files->replaceFile(saves / "nowhere/game.dat", "new"));   // open

    // The disk is full: no file may grow beyond 1000 bytes.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. A process without privileges couldn't raise the hard one
    // again.
    const rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const bool saved = files->replaceFile(path, std::string(5000, 'x'));
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_FALSE(saved);

    // A file can't be renamed onto a folder, so this save fails at its last step, when the new
    // content is already written.
    saves.write("folder/inside", "");
    EXPECT_FALSE(files->replaceFile(saves / "folder", "new"));   // rename

    EXPECT_EQ(saves.read("game.dat"), "old");
    EXPECT_EQ(names(), 2u);   // no temporary file is left
    EXPECT_TRUE(files->replaceFile(path, "new"));
    EXPECT_EQ(saves.read("game.dat"), "new");
    EXPECT_TRUE(files->setAside(path));
    EXPECT_EQ(saves.read("game.dat.damaged"), "new");
    EXPECT_FALSE(files->exists(path));
}
