/*
 * Plays stories with some of their files replaced by the given bytes. play() changes state that
 * the whole process shares, and puts it back or ends it before returning, so that inputs do not
 * affect each other.
 */
#include "tests/broken/Stories.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/FileCache.h"
#include "game/base_story/Classes/Module/ModuleController.h"
#include "tests/base_story/Troupe.h"
#include "tests/broken/Engine.h"

using namespace engine;

namespace {

constexpr const char* kTables[] = {"镜头数据配置.pb", "角色事件配置.pb", "人物立绘配置.pb", "物件事件配置.pb",
                                   "模版动画配置.pb"};

std::vector<Bytes> readAssets(std::span<const char* const> names) {
    theEngine();
    std::vector<Bytes> samples;
    for (const char* name : names) samples.push_back(files().bytes(std::string(ASSETS "/") + name));
    return samples;
}

// With these bytes in place of those files.
void play(std::span<const char* const> replaced, ByteSpan bytes, const char* story) {
    Runner& runner = theEngine();
    const LogSink oldSink = setLogSink([](const std::string&) {});
    const std::vector<std::string> oldPaths = files().getSearchPaths();
    files().addSearchPath(ASSETS);
    {
        base_story::Troupe troupe;
        for (const char* file : replaced) troupe.write(file, asText(bytes));
        troupe.stories().fakePlayStory(story);
        troupe.play(story);
        // At most 24 steps of 0.4 seconds, 9.6 in all, so a story that never ends is cut off. The
        // taps move on what waits for a finger.
        for (int i = 0; i < 24 && troupe.stories().isPlaying(); ++i) {
            runner.step(0.4f);
            runner.tap({340, 600});
        }
        // Clears the scene while the troupe is still alive.
        stage().scene()->clear();
    }
    Single<base_story::BaseStorySystem>::end();
    Single<base_story::ModuleController>::end();
    // Marks cached files as outdated, since the next input reuses these names.
    ++filesVersion;
    scheduler().setTimeScale(1);
    files().setSearchPaths(oldPaths);
    setLogSink(oldSink);
}

}   // namespace

std::vector<Bytes> storySamples() {
    constexpr const char* kStories[] = {"s_open.pb", "s_plant.pb", "s_party.pb"};
    return readAssets(kStories);
}

void readStory(ByteSpan bytes) {
    constexpr const char* kStory[] = {"broken.pb"};
    play(kStory, bytes, "broken");
}

std::vector<Bytes> storyTableSamples() {
    return readAssets(kTables);
}

// The same bytes replace all five tables. The size picks the story, 101 bytes s_open and 100
// s_plant, so an input repeats exactly.
void readStoryTable(ByteSpan bytes) {
    play(kTables, bytes, bytes.size() % 2 ? "s_open" : "s_plant");
}
