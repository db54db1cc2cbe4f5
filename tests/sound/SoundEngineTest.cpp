/*
 * Drives the sound engine mostly without a sound device: a runner is stepped by hand, RenderAudio
 * follows each frame, and the tests look at the callbacks that came and the samples that the
 * player mixes. The fixture writes one short sound and a bank into a temporary folder, then brings
 * up runner, memory, streams, files and sound engine in this order. The last four go down in
 * reverse. Callbacks gather in one Answers object behind a mutex, and a test usually calls run()
 * before it looks at them.
 */
#include "kits/sound/SoundEngine.h"

#include "engine/app/Runner.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/java/Java.h"
#include "kits/sound/NameHash.h"
#include "kits/sound/Player.h"
#include "tests/support/Banks.h"
#include "tests/support/Sounds.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdlib>
#include <functional>
#include <mutex>

using namespace engine;
namespace Sounds = AK::SoundEngine;

namespace {

constexpr sound::Object kGame = 1;

// What the sound engine called back. Its thread writes, the test reads.
struct Answers {
    std::mutex mutex;
    std::vector<uint32_t> ended;   // playing ids
    std::vector<std::pair<uint32_t, AKRESULT>> banks;

    // Takes the lock, so a test can ask while the sound engine is still running and may be adding
    // to the list.
    size_t countEnded() {
        const std::lock_guard lock(mutex);
        return ended.size();
    }
};

// `answers` is the pointer that was handed over with the post. It has to outlive whatever still
// plays, which is why the fixture's destructor ends the sound engine before its members go.
void onEnd(uint32_t type, const sound::PostedEvent& event, void* answers) {
    auto& all = *static_cast<Answers*>(answers);
    const std::lock_guard lock(all.mutex);
    if (type == AK_EndOfEvent) all.ended.push_back(event.playingID);
}

void onBank(uint32_t id, AKRESULT result, void* answers) {
    auto& all = *static_cast<Answers*>(answers);
    const std::lock_guard lock(all.mutex);
    // Kept in the order of arrival, so that a test can compare order and results at once.
    all.banks.emplace_back(id, result);
}

class SoundEngine : public testing::Test {
protected:
    SoundEngine() {
        setLogSink([](const std::string&) {});
        assets.write("Sound/half.ogg", wavFile(0.5));   // what a file is, its content tells
        // "song_stop" names its target by the hash of "song", not by the name. "missing" points to
        // a file that isn't written, and "step" has a sound for "snow" alone.
        assets.write("Sound/Test.bnk",
                     bankFile({{"half", R"({"play": "half.ogg", "bus": "effects"})"},
                               {"song", R"({"play": "half.ogg", "bus": "music", "loop": true})"},
                               {"song_stop", R"({"stop": )" + std::to_string(sound::nameHash("song")) + "}"},
                               {"step", R"({"switch": "Ground", "play": {"snow": "half.ogg"}, "bus": "effects"})"},
                               {"missing", R"({"play": "missing.ogg", "bus": "effects"})"},
                               {"muteSFX", R"({"mute": "effects"})"},
                               {"unmuteSFX", R"({"unmute": "effects"})"}}));
        // Breaks off after a key, so it's there to be opened but can't be parsed.
        assets.write("Sound/Damaged.bnk", "{\"events\": ");
        start(false);
    }
    ~SoundEngine() override {
        end();
        setLogSink({});
    }

    // The old runner is dropped first. With make_unique alone the new one would be built while the
    // old one still exists.
    void start(bool sound) {
        runner = nullptr;
        runner = std::make_unique<Runner>(StartOptions{.graphics = false, .assets = assets.path(), .sound = sound});
        startSounds();
    }

    // Apart from start(), so that a test can bring the sound engine up again on the same runner.
    // The base path must be set before the bank is loaded by its bare name. kGame both makes
    // sounds and listens.
    void startSounds() {
        EXPECT_EQ(AK::MemoryMgr::Init({}), AKRESULT::success);
        streams = AK::StreamMgr::Create({});
        EXPECT_EQ(files.Init({}, false), AKRESULT::success);
        EXPECT_EQ(Sounds::Init({}, {}), AKRESULT::success);
        files.SetBasePath("Sound");
        Sounds::RegisterGameObj(kGame);
        Sounds::SetDefaultListeners(&kGame, 1);
        uint32_t bank = 0;
        EXPECT_EQ(Sounds::LoadBank("Test.bnk", bank), AKRESULT::success);
        EXPECT_EQ(bank, sound::nameHash("Test"));
    }

    // Also runs after tests that have called Sounds::Term() themselves, so a second Term() must do
    // no harm.
    void end() {
        Sounds::Term();
        files.Term();
        streams = nullptr;
        AK::MemoryMgr::Term();
    }

    // Seconds are rounded to frames at 60 a second: 0.02 gives one frame, 0.05 gives three. The
    // step after the loop comes on top, so run(0.25f) makes 16 steps.
    void run(float seconds) {
        for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
            runner->step();
            Sounds::RenderAudio();
        }
        runner->step();   // what was reported last has arrived
    }

    // Returns the playing id, or 0 when the event is refused. Each post asks for the end callback
    // only.
    uint32_t post(const std::string& event, sound::Object object = kGame) {
        return Sounds::PostEvent(event, object, AK_EndOfEvent, onEnd, &answers);
    }

    // How loud the next 20 ms are, after those in which a change fades in.
    float hear() {
        // 960 frames of two channels make 1920 values. The buffer is cleared between the two
        // calls, so that nothing of the first one can be taken for the second. Both calls take
        // samples from the player, 40 ms in all.
        std::vector<float> samples(2 * 960);
        sound::Player* player = Single<sound::Player>::peek();
        player->fill(samples.data(), 960);
        std::fill(samples.begin(), samples.end(), 0.f);
        player->fill(samples.data(), 960);
        return *std::max_element(samples.begin(), samples.end());
    }

    // Members are destroyed from the last to the first, so the answers and the folder outlive the
    // runner.
    Answers answers;
    TempFolder assets;
    std::unique_ptr<Runner> runner;
    std::shared_ptr<AK::StreamManager> streams;
    CAkFilePackageLowLevelIOBlocking files;
};

}   // namespace

TEST(SoundBank, leavesOutWhatMakesNoSense) {
    struct Case {
        const char* text;
        int events;   // -1: no bank at all
    };
    // Text without an object under "events" gives no bank, while a bad event only drops out of a
    // bank that stands. The switch with an empty choice still counts as one event, because "c.ogg"
    // remains. Paths that climb out of the folder, unknown buses and keys that don't fit an
    // unsigned 32-bit number, such as 99999999999, cost the event.
    for (const auto& c : {
             Case{"", -1},
             Case{"[]", -1},
             Case{R"({"events": 5})", -1},
             Case{R"({"events": {}})", 0},
             Case{R"({"events": {"1": {"play": "a.ogg", "bus": "music"}, "2": {"stop": 1}, "3": {"mute": "music"}}})",
                  3},
             Case{R"({"events": {"1": {"play": "../a.ogg", "bus": "music"}}})", 0},
             Case{R"({"events": {"1": {"switch": "a", "play": {"b": "c.ogg", "": "d.ogg"}, "bus": "music"}}})", 1},
             Case{R"({"events": {"1": {"switch": "a", "play": "c.ogg", "bus": "music"}}})", 0},
             Case{R"({"events": {"1": {"play": "a.ogg", "bus": "voices"}, "2": {"jump": 1}, "3": 7}})", 0},
             Case{R"({"events": {"one": {"stop": 1}, "99999999999": {"stop": 1}, "-1": {"stop": 1}}})", 0},
         }) {
        SCOPED_TRACE(c.text);
        const auto bank = sound::Bank::parse(c.text, "Sound/");
        EXPECT_EQ(bank ? int(bank->events.size()) : -1, c.events);
    }
}

// Each case starts one event, lets its fate befall it, and looks twice: after 0.05 seconds for an
// early end, and a second later for a missing or a repeated one.
TEST_F(SoundEngine, endsEveryAcceptedEventExactlyOnce) {
    struct Case {
        const char* what;
        const char* event;
        std::function<void(uint32_t playing)> fate;
        // False when the end comes later than the first look, as with a sound of half a second or
        // a fade of 300 ms.
        bool isOverAtOnce = true;
    };
    // Differs from kGame, so "song_stop" posted on kGame shows that a stop event reaches sounds of
    // other objects too.
    constexpr sound::Object kNode = 77;
    for (const auto& c : {
             Case{"heard to its end", "half", [](uint32_t) {}, false},
             Case{"stopped", "song", [](uint32_t id) { Sounds::StopPlayingID(id); }},
             Case{"stopped twice", "song", [](uint32_t id) { Sounds::StopPlayingID(id), Sounds::StopPlayingID(id); }},
             Case{"faded out", "song", [](uint32_t id) { Sounds::StopPlayingID(id, 300); }, false},
             Case{"all stopped", "song", [](uint32_t) { Sounds::StopAll(kNode); }},
             Case{"stopped by an event", "song", [](uint32_t) { Sounds::PostEvent("song_stop", kGame); }, false},
             Case{"only an action", "muteSFX", [](uint32_t) {}},
             Case{"without its file", "missing", [](uint32_t) {}},
             Case{"its object gone", "song", [](uint32_t) { Sounds::UnregisterGameObj(kNode); }},
             Case{"its bank gone", "song", [](uint32_t) { Sounds::UnloadBank("Test.bnk", nullptr); }},
             Case{"the sound engine gone", "song", [](uint32_t) { Sounds::Term(); }},
         }) {
        SCOPED_TRACE(c.what);
        answers.ended.clear();
        // Done in every round, because one of the cases unregisters the object.
        Sounds::RegisterGameObj(kNode);
        const uint32_t id = post(c.event, kNode);
        EXPECT_GE(id, 1000u);
        c.fate(id);
        run(0.05f);
        EXPECT_EQ(answers.countEnded(), c.isOverAtOnce ? 1u : 0u);
        run(1);
        // Compares the whole list, so a second report or a wrong id fails as well as none.
        EXPECT_EQ(answers.ended, std::vector<uint32_t>{id});
        uint32_t bank = 0;
        // Brings the bank back for the rounds after the one that unloads it. The result isn't
        // looked at, since after the last case there is no sound engine to load it.
        Sounds::LoadBank("Test.bnk", bank);
    }
    // The last case ended it all; it starts anew, and its numbers go on.
    const uint32_t last = answers.ended.back();
    end();
    startSounds();
    // Ids don't start over with the sound engine, so an old id can't be mistaken for that of a new
    // sound.
    EXPECT_GT(post("half"), last);
}

// An unknown event, an object that was never registered and an event of an unloaded bank all give
// 0. What was refused has no end to report either.
TEST_F(SoundEngine, refusesWhatItDoesNotKnow) {
    EXPECT_EQ(post("unknown"), 0u);
    EXPECT_EQ(post("half", 99), 0u);
    Sounds::UnloadBank("Test.bnk", nullptr);
    EXPECT_EQ(post("half"), 0u);
    run(0.1f);
    EXPECT_EQ(answers.countEnded(), 0u);
}

TEST_F(SoundEngine, choosesByTheSwitchOfTheObject) {
    post("step");
    run(0.02f);
    // The event was accepted although no switch was set: it has nothing to play and so ends at
    // once.
    EXPECT_EQ(answers.countEnded(), 1u) << "no sound for this ground";
    Sounds::SetSwitch("Ground", "snow", kGame);
    post("step");
    // No frame runs between the post and this change, yet the step keeps the sound for snow. After
    // 0.3 of its 0.5 seconds it must still be heard.
    Sounds::SetSwitch("Ground", "water", kGame);   // too late for the step that has sounded
    run(0.3f);
    EXPECT_EQ(answers.countEnded(), 1u);
    EXPECT_GT(hear(), 0.4f);
}

// Before the last run 16 + 13 steps count, just short of the 30 frames in half a second; the three
// seconds in between must not count. The last run adds seven and passes the end.
TEST_F(SoundEngine, keepsTheLengthOfSoundsAndStandsStillWhileSuspended) {
    post("half");
    run(0.25f);
    Sounds::Suspend();
    run(3);
    Sounds::WakeupFromSuspend();
    run(0.2f);
    EXPECT_EQ(answers.countEnded(), 0u);
    run(0.1f);
    EXPECT_EQ(answers.countEnded(), 1u);
}

TEST_F(SoundEngine, mutesWhatPlaysAndWhatStartsLater) {
    const uint32_t song = post("song");
    run(0.02f);
    EXPECT_GT(hear(), 0.4f);
    post("muteSFX");
    EXPECT_GT(hear(), 0.4f);   // music isn't an effect
    Sounds::StopPlayingID(song);
    // Starts while effects are muted, and must run on in silence to be heard once they are
    // unmuted.
    post("half");
    run(0.02f);
    EXPECT_EQ(hear(), 0);
    post("unmuteSFX");
    EXPECT_GT(hear(), 0.4f);
}

TEST_F(SoundEngine, fallsSilentWithoutAClick) {
    struct Case {
        const char* what;
        void (*silence)(uint32_t playing);
    };
    // "stopped and reported" has the end told before the samples have faded, which must not cut
    // the fade off. "suspended" has to stay last, since nothing wakes the sound engine for another
    // round.
    for (const auto& c : {
             Case{"stopped", [](uint32_t id) { Sounds::StopPlayingID(id); }},
             Case{"stopped and reported", [](uint32_t id) { Sounds::StopPlayingID(id), Sounds::RenderAudio(); }},
             Case{"a fade shorter than one call", [](uint32_t id) { Sounds::StopPlayingID(id, 5); }},
             Case{"suspended", [](uint32_t) { Sounds::Suspend(); }},
         }) {
        SCOPED_TRACE(c.what);
        const uint32_t song = post("song");
        run(0.02f);
        ASSERT_GT(hear(), 0.4f);
        c.silence(song);
        std::vector<float> samples(2 * 960);
        Single<sound::Player>::peek()->fill(samples.data(), 960);
        // The block right after the change must still begin loud, be nearly silent in its last 110
        // frames, and leave nothing for the next block. A sudden cut at its start would fail the
        // first of these checks.
        EXPECT_GT(std::ranges::max(samples), 0.4f);
        EXPECT_LT(std::ranges::max(std::span(samples).last(2 * 110)), 0.06f);   // its last wave
        EXPECT_EQ(hear(), 0);
    }
}

TEST_F(SoundEngine, playsFromWhereTheObjectIs) {
    Sounds::RegisterGameObj(5);
    Sounds::SetPosition(5, {{0, 1, 0}, {0, 0, 1}, {340, 0, 0}});
    post("song", 5);
    run(0.02f);
    std::vector<float> samples(2 * 960);
    Single<sound::Player>::peek()->fill(samples.data(), 960);
    float left = 0, right = 0;
    // The two channels alternate, so hear() wouldn't do here: it takes one peak over both. The
    // side away from the sound keeps 0.3 of the nearer one's level.
    for (size_t i = 0; i < samples.size(); i += 2) {
        left = std::max(left, samples[i]);
        right = std::max(right, samples[i + 1]);
    }
    EXPECT_GT(right, 0.4f);
    EXPECT_NEAR(left, 0.3f * right, 0.001f);
}

// The answers must come in the order of the requests, for unloading and loading alike. A bank that
// can't be loaded still gets its id, the hash of its name without the ending.
TEST_F(SoundEngine, answersForEveryBankExactlyOnce) {
    uint32_t id = 0;
    Sounds::UnloadBank("Test.bnk", nullptr, onBank, &answers);
    Sounds::LoadBank("Test.bnk", onBank, &answers, id);
    Sounds::LoadBank("Missing.bnk", onBank, &answers, id);
    EXPECT_EQ(id, sound::nameHash("Missing"));
    Sounds::LoadBank("Damaged.bnk", onBank, &answers, id);
    run(0.05f);
    const std::vector<std::pair<uint32_t, AKRESULT>> wanted{{sound::nameHash("Test"), AKRESULT::success},
                                                            {sound::nameHash("Test"), AKRESULT::success},
                                                            {sound::nameHash("Missing"), AKRESULT::failure},
                                                            {sound::nameHash("Damaged"), AKRESULT::failure}};
    EXPECT_EQ(answers.banks, wanted);
    EXPECT_NE(post("half"), 0u);

    Sounds::LoadBank("Test.bnk", onBank, &answers, id);
    // No frame is run after the fifth request, so its answer has to arrive before Term() returns.
    Sounds::Term();   // waits for the answer
    EXPECT_EQ(answers.banks.size(), 5u);
}

// With SDL's device that plays to nobody, at real speed.
TEST_F(SoundEngine, endsSoundsOnADevice) {
    // Must be set before start(true) opens the device.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    end();
    start(true);
    ASSERT_TRUE(hasSoundDevice());
    const uint32_t id = post("half");
    const uint32_t song = post("song");
    // The condition itself calls RenderAudio, so that waiting also keeps the sound engine going.
    const auto ended = [&](size_t count) {
        return runner->runUntil([&] { return Sounds::RenderAudio(), answers.countEnded() == count; }, 20);
    };
    // "song" loops, so the first end can only be that of "half"; the comparison below relies on
    // this order.
    EXPECT_TRUE(ended(1));
    Sounds::StopPlayingID(song, 50);
    EXPECT_TRUE(ended(2));
    EXPECT_EQ(answers.ended, (std::vector<uint32_t>{id, song}));
}
