#include "engine/files/Settings.h"
#include "engine/sprites/Sprite.h"
#include "tests/support/Golden.h"
#include "tests/texture_merge/Showroom.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace tp {
namespace {

using engine::Image;
using engine::RefPtr;
using testing::ElementsAre;
using testing::IsEmpty;

class Merging : public testing::Test, public Showroom {
protected:
    explicit Merging(bool graphics = false) : Showroom({.graphics = graphics, .width = 160, .height = 120}) {
        makeThing("sofa", {{"wide", {28, 12}}, {"tall", {10, 26}}, {"wide, turned", {26, 10}, true}, {"leg"}});
        makeThing("lamp", {{"tall, turned", {12, 24}, true}, {"trimmed", {16, 18}, false, 6}, {"leg"}});
        makeThing("rug", {{"oddly trimmed", {17, 9}, true, 3}});
    }

    void check(int version = 1, bool force = true) {
        merger().checkAndMergeIfNeed(kArea, version, force);
        runner->run(0.6f);
    }
    void startAndCheck(int version = 1, bool force = true) {
        start();
        showThings();
        check(version, force);
    }

    // The sheets from which the sprites on the screen come.
    static NameSet sheetsInUse() {
        NameSet names;
        for (const engine::Node* thing : engine::stage().scene()->getChildren())
            for (engine::Node* child : thing->getChildren())
                names.insert(static_cast<engine::Sprite*>(child)->getSpriteFrame()->getSheetName());
        return names;
    }
};

constexpr golden::Tolerance kRounding{.step = 1, .share = 0};   // of smooth drawing between pixels

class MergedPictures : public Merging {
protected:
    MergedPictures() : Merging(true) {}

    RefPtr<Image> look() {
        runner->step();
        return runner->picture();
    }
};

TEST_F(MergedPictures, areTheSameBeforeWhileAfterAndInTheNextRun) {
    start();
    showThings();
    const RefPtr<Image> before = look();
    EXPECT_TRUE(looksLike("things", before));
    merger().checkAndMergeIfNeed(kArea, 1, true);
    for (int frame = 0; frame < 20; ++frame) ASSERT_TRUE(golden::same(look(), before, kRounding)) << frame;
    EXPECT_THAT(reports, ElementsAre("merged"));
    EXPECT_THAT(sheetsInUse(), ElementsAre("lamp.plist", "merge_areahall.plist", "sofa.plist")) << "two are \"leg\"";

    start();
    check();
    showThings();
    EXPECT_THAT(reports, ElementsAre("loaded"));
    EXPECT_TRUE(golden::same(look(), before, kRounding));
}

TEST_F(MergedPictures, keepTheirPlacesAndSizesWhenTheyAreStoredSmaller) {
    things.pop_back();   // odd numbers can't be halved
    start();
    showThings();
    const RefPtr<Image> before = look();
    merger().setMergeScale(0.5f);
    check();
    EXPECT_EQ(engine::spriteFrames().find("wide")->getRect().size, engine::Size(14, 6));
    EXPECT_TRUE(golden::same(look(), before, {.step = 40, .share = 0.02}));
}

TEST_F(Merging, letsTheOldSheetsGo) {
    things = {"sofa", "rug"};
    start();
    showThings();
    const int before = engine::Texture::countLive();
    check();
    EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
    EXPECT_EQ(engine::Texture::countLive(), before - 1);
    EXPECT_TRUE(merger().IsMergedInArea(kArea, "wide"));
    EXPECT_FALSE(merger().IsMergedInArea(kArea, "trimmed"));
    EXPECT_FALSE(merger().IsMergedInArea("elsewhere", "sofa", "sofa.plist"));
}

TEST_F(Merging, letsBigLoadsWaitUntilItIsOver) {
    start();
    merger().whenIdle([&] { reports.push_back("nothing to wait for"); });
    merger().checkAndMergeIfNeed(kArea, 1, true);
    merger().whenIdle([&] { reports.push_back("idle"); });
    merger().willReplaceSomeZyream(kArea);
    runner->run(1);
    EXPECT_THAT(reports, ElementsAre("nothing to wait for", "merged", "idle"));
}

TEST_F(Merging, happensAgainOnlyWhenTheAreaShowsOtherPictures) {
    startAndCheck();
    questions = 0;
    startAndCheck(1, false);
    EXPECT_THAT(reports, ElementsAre("loaded"));
    EXPECT_EQ(questions, 0) << "the record is trusted";

    startAndCheck(2, false);
    EXPECT_THAT(reports, ElementsAre("loaded")) << "a new version with the same pictures";

    sheets::write(assets, "rug", {{"oddly trimmed"}, {"fringe"}});
    startAndCheck(2);
    EXPECT_THAT(reports, ElementsAre("loaded")) << "within a version, only scene files count";

    startAndCheck(3, false);
    EXPECT_THAT(reports, ElementsAre("merged"));

    things.pop_back();
    startAndCheck(3);
    EXPECT_THAT(reports, ElementsAre("merged"));
}

TEST_F(MergedPictures, showWhatAnUpdateHasDrawnAnewUnderTheOldNames) {
    things.clear();
    makeThing("wall", {{"paper", {300, 240}}});   // big enough for a worker to make its texture
    const auto lookWithoutAtlases = [&] {
        start();
        showThings();
        return look();
    };
    const auto lookAfterCheck = [&](int version) {
        start();
        check(version, false);
        showThings();
        return look();
    };
    const RefPtr<Image> oldArt = lookWithoutAtlases();
    EXPECT_TRUE(golden::same(lookAfterCheck(1), oldArt, kRounding));

    const engine::Bytes picture = engine::images::encodePng(sheets::paint(302, 240, "fresh"), 302, 240, true);
    assets.write("wall.png", engine::asText(picture));
    const RefPtr<Image> newArt = lookWithoutAtlases();
    ASSERT_FALSE(golden::same(newArt, oldArt, kRounding));
    merger().checkAndMergeIfNeed(kArea, 2, false);   // and the game ends before it knows

    EXPECT_TRUE(golden::same(lookAfterCheck(2), newArt, kRounding));
    EXPECT_THAT(reports, ElementsAre("merged"));
    EXPECT_TRUE(golden::same(lookAfterCheck(3), newArt, kRounding));
    EXPECT_THAT(reports, ElementsAre("loaded"));
    EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
}

TEST_F(Merging, whoCantWaitForTheAtlasesGetsThemAtOnce) {
    startAndCheck();
    for (int frames = 0; frames < 4; ++frames) {
        SCOPED_TRACE(frames);
        start();
        merger().checkAndMergeIfNeed(kArea, 1, true);
        EXPECT_THAT(reports, IsEmpty());
        for (int i = 0; i < frames; ++i) runner->step();
        merger().finishPreload(kArea);
        EXPECT_TRUE(engine::spriteFrames().find("wide", atlases));
        runner->run(0.1f);
        EXPECT_THAT(reports, ElementsAre("loaded"));
    }
}

TEST_F(Merging, looksThatChangeMeanwhileAreMergedNextAndOnlyOnce) {
    things = {"sofa"};
    start();
    merger().checkAndMergeIfNeed(kArea, 1, true);
    for (const char* thing : {"lamp", "rug"}) {
        things = {"sofa", thing};
        merger().willReplaceSomeZyream(kArea);
    }
    showThings();
    runner->run(1);
    EXPECT_THAT(reports, ElementsAre("merged"));
    EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
}

TEST_F(Merging, someSceneFilesCanTakeThePlaceOfOthers) {
    things = {"sofa", "lamp"};
    startAndCheck();
    merger().replaceZyreams(kArea, {"lamp"}, {{"rug", {{"rug.plist", {}}}}});
    runner->run(0.6f);
    EXPECT_THAT(reports, ElementsAre("merged", "merged"));
    for (const auto& [frame, isThere] : {std::pair{"wide", true}, {"oddly trimmed", true}, {"trimmed", false}}) {
        EXPECT_EQ(merger().IsMergedInArea(kArea, frame), isThere) << frame;
        EXPECT_EQ(engine::spriteFrames().find(frame, atlases) != nullptr, isThere) << frame;
    }
}

TEST(PlistFrames, aWholeSheetStaysWholeWhateverIsAdded) {
    const PlistFrames all{{"sofa.plist", {}}, {"", {"a.png"}}}, some{{"sofa.plist", {"leg"}}, {"", {"b.png"}}},
        both{{"sofa.plist", {}}, {"", {"a.png", "b.png"}}};
    for (auto [into, from] : {std::pair(all, some), std::pair(some, all)}) {
        unite(into, from);
        EXPECT_EQ(into, both);
    }
}

TEST_F(Merging, noFrameIsMissingWhileManyAreReplacedAndThoseOfOldLooksGo) {
    std::vector<sheets::Frame> books;
    for (int i = 0; i < 150; ++i) books.push_back({"book" + std::to_string(i), {3, 5}});
    makeThing("shelf", books);
    things = {"shelf", "sofa"};
    startAndCheck();

    things = {"shelf", "rug"};
    merger().willReplaceSomeZyream(kArea);
    for (int frame = 0; frame < 30; ++frame) {
        runner->step();
        for (const sheets::Frame& book : books) ASSERT_TRUE(engine::spriteFrames().find(book.name, atlases)) << frame;
    }
    EXPECT_THAT(reports, ElementsAre("merged", "merged"));
    const engine::SpriteFrame* rug = engine::spriteFrames().find("oddly trimmed", atlases);
    ASSERT_TRUE(rug);
    for (const sheets::Frame& book : books)
        EXPECT_EQ(engine::spriteFrames().find(book.name, atlases)->getTexture(), rug->getTexture());
    EXPECT_FALSE(engine::spriteFrames().find("wide", atlases));
    EXPECT_FALSE(engine::spriteFrames().find("also wide", atlases));
    EXPECT_TRUE(engine::spriteFrames().isLoaded("merge_areahall.plist"));
}

TEST_F(Merging, thatIsCutOffAtAnyMomentIsTakenUpAgain) {
    for (int frames = 0; frames < 28; ++frames) {
        SCOPED_TRACE(frames);
        things = {"sofa"};
        startAndCheck();
        merger().willReplaceSomeZyream(kArea);
        things = {"sofa", "rug"};
        merger().willReplaceSomeZyream(kArea);
        for (int i = 0; i < frames; ++i) runner->step();
        startAndCheck(1, false);
        EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
    }
}

TEST_F(Merging, thatCantWriteLeavesTheOldSheetsInUseAndStopsTrying) {
    saves.write("merge_areahall.plist.draft/in the way", "");
    start();
    showThings();
    const int timers = runner->counts().timers;
    check();
    EXPECT_THAT(reports, IsEmpty());
    EXPECT_THAT(sheetsInUse(), ElementsAre("lamp.plist", "rug.plist", "sofa.plist"));

    std::filesystem::remove_all(saves / "merge_areahall.plist.draft");
    runner->run(0.5f);
    EXPECT_THAT(reports, IsEmpty());
    EXPECT_EQ(runner->counts().timers, timers);
    startAndCheck(1, false);
    EXPECT_THAT(reports, ElementsAre("merged"));
}

TEST_F(Merging, whatIsDamagedIsMadeAnew) {
    things = {"sofa", "rug"};
    const auto setRecord = [](const char* text) { engine::settings().setText("area_manager_dat_v0", text); };
    const std::vector<std::function<void()>> damages{
        [&] { saves.write("merge_areahall.webp", saves.read("merge_areahall.webp").substr(0, 200)); },
        [&] { saves.write("merge_areahall.plist", "<plist"); },
        [&] { std::filesystem::remove(saves / "merge_areahall.webp"); },
        [&] { setRecord("{\"a0\": {\"hall"); },
        [&] { setRecord(R"({"a0": {"hall": {"b": ["../keep.plist"], "d": {"sofa": {}, "rug": 7}, "f": 1e9}}})"); },
    };
    for (const auto& damage : damages) {
        startAndCheck();
        runner->enterBackground();   // it writes its records now, and not again at its end
        damage();
        startAndCheck(1, false);
        EXPECT_THAT(reports, ElementsAre("merged"));
        EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
    }
}

TEST_F(Merging, openScenesFollowWhenTheAtlasesGetOtherNames) {
    things = {"sofa", "rug"};
    // As if an earlier run had needed two pages.
    sheets::write(saves, "merge_areahall-0", {{"wide"}, {"tall"}, {"wide, turned"}, {"leg"}});
    sheets::write(saves, "merge_areahall-1", {{"oddly trimmed"}});
    start();
    runner->enterBackground();
    engine::settings().setText("area_manager_dat_v0", R"({"a0": {"hall": {"e": 1,
        "b": ["merge_areahall-0.plist", "merge_areahall-1.plist"],
        "d": {"sofa": {"sofa.plist": ["wide"]}, "rug": {"rug.plist": ["oddly trimmed"]}}}}})");
    start();
    check();
    showThings();
    ASSERT_THAT(sheetsInUse(), ElementsAre("merge_areahall-0.plist", "merge_areahall-1.plist"));

    merger().willReplaceSomeZyream(kArea);
    runner->run(0.6f);
    EXPECT_THAT(sheetsInUse(), ElementsAre("merge_areahall.plist"));
    EXPECT_FALSE(engine::files().exists("merge_areahall-1.plist"));
}

}   // namespace
}   // namespace tp
