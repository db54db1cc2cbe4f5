#include "samples/compiler/Samples.h"
#include "samples/compiler/Source.h"
#include "tests/support/TempFolder.h"

#include <filesystem>
#include <gmock/gmock.h>

using namespace samples;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A small project whose sources change from build to build.
class Samples : public testing::Test {
protected:
    void SetUp() override { write("scenes/parts.json", R"({"sky": {"class": "QxLayer"}})"); }

    void write(const std::string& source, const std::string& text) { _folder.write("samples/" + source, text); }
    void remove(const std::string& source) { std::filesystem::remove(_folder / ("samples/" + source)); }
    std::vector<std::string> build() {
        return compileSamples({_folder.path(), _folder / "out", _folder / "notes"}, {});
    }
    bool made(const std::string& file) const { return std::filesystem::exists(_folder / ("out/" + file)); }

    TempFolder _folder;
};

}   // namespace

TEST_F(Samples, layFlatAndLeaveNothingStale) {
    write("scenes/map/hill$n.json", R"({"for": {"n": [1, 2]}, "root": {"use": "sky"}, "script": {"func f": []}})");
    write("plain/people/list.json", "// who lives here\n{\"mary\": [1, 0.5]}");
    write("plain/shaders/wave.vert", "void main() {}");
    EXPECT_THAT(build(), IsEmpty());
    EXPECT_TRUE(made("hill1.zyream"));
    EXPECT_TRUE(made("hill2_1.xml"));
    EXPECT_TRUE(made("shaders/wave.vert"));
    EXPECT_EQ(_folder.read("out/list.json"), R"({"mary":[1,0.5]})");

    remove("scenes/map/hill$n.json");
    EXPECT_THAT(build(), IsEmpty());
    EXPECT_FALSE(made("hill1.zyream"));
    EXPECT_FALSE(made("hill2_1.xml"));
    EXPECT_TRUE(made("list.json"));
}

TEST_F(Samples, comeFromAllModules) {
    write("texts.json", R"({"yes": {"en": "Yes"}})");
    write("map/texts.json", R"({"no": {"en": "No", "de": "Nein"}})");
    write("map/scenes/parts.json", R"({"hill": {"use": "sky"}})");
    write("sorting/scenes/a.json", R"({"root": {"use": "hill"}})");
    write("sorting/plain/shaders/wave.vert", "void main() {}");
    EXPECT_THAT(build(), IsEmpty());
    EXPECT_TRUE(made("a.zyream"));
    EXPECT_TRUE(made("shaders/wave.vert"));
    EXPECT_THAT(_folder.read("out/story_lan_german.plist"), AllOf(HasSubstr("Yes"), HasSubstr("Nein")));

    write("sorting/texts.json", R"({"no": {"en": "Never"}})");
    EXPECT_THAT(build(), ElementsAre(EndsWith("samples/map/texts.json too")));
}

TEST_F(Samples, tellByAChecksumWhenASheetHasChanged) {
    write("memory.json",
          R"({"scale.conf": ["ui.png"], "unload.conf": {"img": ["sky.png"], "plist": [], "atlas": []}})");
    for (const char* file : {"ui.png", "ui.plist", "sky.png"}) _folder.write(std::string("out/") + file, "1");
    EXPECT_THAT(build(), IsEmpty());
    EXPECT_EQ(_folder.read("out/unload.conf"), R"({"img":["sky.png"],"plist":[],"atlas":[]})");
    const std::string before = _folder.read("out/scale.conf");
    EXPECT_THAT(before, HasSubstr("\"ui.png\":\""));

    EXPECT_THAT(build(), IsEmpty());
    EXPECT_EQ(_folder.read("out/scale.conf"), before);
    _folder.write("out/ui.plist", "2");
    EXPECT_THAT(build(), IsEmpty());
    EXPECT_NE(_folder.read("out/scale.conf"), before);

    write("memory.json", R"({"scale.conf": ["sky.png"]})");
    EXPECT_THAT(build(), ElementsAre(EndsWith("memory.json:1: \"sky.png\" is no sheet")));
}

TEST_F(Samples, showAllMistakesAndKeepTheLastGoodBuild) {
    write("scenes/a.json", R"({"root": {"use": "sky", "children": [{"class": "ZYRFile", "zyrFile": "b"}]}})");
    write("scenes/b.json", R"({"root": {"use": "sky"}})");
    EXPECT_THAT(build(), IsEmpty());

    write("scenes/b.json", "{\"root\":\n{\"use\": \"sly\"}}");
    write("plain/c.json", "{");
    write("trees/d.xml", "<tree>\n<call>\n</tree>");
    EXPECT_THAT(build(),
                ElementsAre(EndsWith("c.json:1: a name in quotes is missing"), EndsWith("d.xml:3: mismatched tag"),
                            EndsWith("b.json:2: there is no part \"sly\"")));
    EXPECT_TRUE(made("b.zyream"));
}
