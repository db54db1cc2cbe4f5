/*
 * Tests sound from the file to the device. The first tests feed decoder, voice and limiter
 * directly with samples and compare numbers. The AudioTest fixture writes small sound files into a
 * temporary folder and starts a runner on it, mostly without a device, where the length of a sound
 * is counted in frames. The last tests use SDL's dummy and disk drivers at real speed and look at
 * the samples that come out.
 */
#include "engine/audio/Audio.h"

#include "engine/app/EngineConfig.h"
#include "engine/app/Runner.h"
#include "engine/audio/Limiter.h"
#include "engine/audio/Loudspeaker.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/Voice.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "tests/support/Sounds.h"
#include "tests/support/TempFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <vector>

using namespace engine;

namespace {

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        // The damaged and missing files are meant to fail, so log messages are swallowed until the
        // destructor resets the sink.
        setLogSink([](const std::string&) {});
        assets.write("second.wav", wavFile(1));
        assets.write("half.wav", wavFile(0.5, 22050, 1));
        assets.write("long.wav", wavFile(12, 8000, 1));
        assets.write("damaged.wav", "RIFF and nothing more");
        start();
    }
    ~AudioTest() override { setLogSink({}); }

    void start(bool sound = false) {
        // The old runner has to be gone before the next one is built; assigning directly would let
        // both exist for a moment.
        runner = nullptr;
        runner = std::make_unique<Runner>(StartOptions{.graphics = false, .assets = assets.path(), .sound = sound});
    }

    // Counts the steps until the sound is over. The bound of 1000 keeps a sound that never ends
    // from hanging the test.
    int framesOf(int id) {
        int frames = 0;
        while (audio().isPlaying(id) && frames < 1000) runner->step(), ++frames;
        return frames;
    }

    TempFolder assets;
    std::unique_ptr<Runner> runner;
};

}   // namespace

TEST(SoundFiles, areToldByTheirContent) {
    struct Case {
        const char* what;
        std::string file;
        double seconds;   // 0: refused
    };
    for (const auto& c : {
             Case{"stereo", wavFile(0.5), 0.5},
             Case{"another rate, mono", wavFile(0.25, 11025, 1), 0.25},
             Case{"mp3", silentMp3(100), 100 * 1152 / 44100.},
             Case{"a rate that nothing has", wavFile(0.001, 1000000), 0},
             Case{"longer than any sound of a game", wavFile(601, 4000, 1), 0},
             Case{"no samples", wavFile(0), 0},
             Case{"ogg in name only", "OggS" + std::string(100, 'x'), 0},
             Case{"a text", "not a sound", 0},
             Case{"nothing", "", 0},
         }) {
        SCOPED_TRACE(c.what);
        const auto sound = decodeSound(asBytes(c.file));
        EXPECT_EQ(sound != nullptr, c.seconds > 0);
        if (sound) {
            // The tolerance of 0.03 s is a little more than one mp3 frame, 1152 / 44100 = 0.026 s.
            EXPECT_NEAR(sound->seconds(), c.seconds, 0.03);
        }
    }
}

// Whatever its rate, a file is decoded to 48000 frames a second, so half a second gives 24000. The
// samples are compared with a 440 Hz cosine of height 0.5, leaving out the first and last 2000
// frames.
TEST(SoundFiles, keepTheirTone) {
    for (const int rate : {48000, 22050}) {
        SCOPED_TRACE(rate);
        const auto sound = decodeSound(asBytes(wavFile(0.5, rate, 1)));
        ASSERT_TRUE(sound);
        ASSERT_EQ(sound->frames(), 24000u);
        for (size_t i = 2000; i < 22000; i += 37) {
            const double wanted = 0.5 * std::cos(2 * M_PI * 440 * double(i) / 48000);
            ASSERT_NEAR(sound->samples[2 * i] / 32768., wanted, 0.05) << i;
            // A mono file sounds the same on both sides.
            ASSERT_EQ(sound->samples[2 * i], sound->samples[2 * i + 1]);
        }
    }
}

TEST(Voice, loopsWithoutGapAndChangesWithoutClick) {
    auto data = std::make_shared<SoundData>();
    // 300 stereo frames at 16384 / 32768 = 0.5. A block of 1000 frames runs through them more than
    // three times, so a gap at the seam would show as a wrong sample.
    data->samples.assign(2 * 300, 16384);
    Voice voice;
    voice.data = data;
    voice.loop = true;
    std::vector<float> heard(2 * 1000);
    EXPECT_TRUE(voice.play(heard.data(), 1000, {1, 0.5f}));
    // The volume glides from 0 to 1 over the block, which adds 0.5 / 1000 = 0.0005 per frame on
    // the left side.
    for (size_t i = 0; i < 1000; ++i) ASSERT_NEAR(heard[2 * i], 0.0005f * float(i), 0.0001f);

    std::fill(heard.begin(), heard.end(), 0.f);
    EXPECT_TRUE(voice.play(heard.data(), 1000, {1, 0.5f}));
    // The glide is over, so the whole block stands at the final volume: 0.5 × 1 on the left and
    // 0.5 × 0.5 on the right.
    EXPECT_EQ(std::count(heard.begin(), heard.end(), 0.5f), 1000);
    EXPECT_EQ(std::count(heard.begin(), heard.end(), 0.25f), 1000);

    std::fill(heard.begin(), heard.end(), 0.f);
    EXPECT_TRUE(voice.play(heard.data(), 1000, {0, 0}));
    // Going down takes a whole block too, by the same 0.0005 per frame; only the next block is
    // silent.
    for (size_t i = 2; i < heard.size(); i += 2) ASSERT_NEAR(heard[i - 2] - heard[i], 0.0005f, 0.0001f);
    std::fill(heard.begin(), heard.end(), 0.f);
    EXPECT_TRUE(voice.play(heard.data(), 1000, {0, 0}));
    EXPECT_EQ(std::count(heard.begin(), heard.end(), 0.f), 2000);

    voice.loop = false;
    // After 4000 frames the voice stands at 4000 - 13 × 300 = 100, so 200 frames are left. That is
    // less than the block, and play reports the end by false, even with no buffer to mix into.
    EXPECT_FALSE(voice.play(nullptr, 1000, {1, 1}));
}

TEST(Limiter, turnsDownWhatIsTooLoudAndKeepsItsShape) {
    const auto tone = [](float height) {
        std::vector<float> samples(2 * SoundData::kRate);
        // One wave takes 100 frames, as 0.0628319 is 2π / 100. Dividing i by 2 gives both samples
        // of a frame the same value.
        for (size_t i = 0; i < samples.size(); ++i) samples[i] = height * std::sin(float(i / 2 % 100) * 0.0628319f);
        return samples;
    };
    Limiter limiter;
    std::vector<float> loud = tone(3), fitting = tone(0.9f);
    limiter.apply(loud);
    const std::vector<float> wanted = tone(1);
    EXPECT_LE(std::ranges::max(loud), 1);
    // A tone of height 3 must come out as the same sine of height 1, not with its tops cut off.
    // The first 200 samples, one wave, are left out.
    for (size_t i = 200; i < loud.size(); ++i) ASSERT_NEAR(loud[i], wanted[i], 0.01f) << i;

    limiter.apply(fitting);   // it recovers meanwhile
    // The limiter changes samples in place, so the tone is made anew. After a second of fitting
    // sound it has to pass through bit for bit.
    fitting = tone(0.9f);
    limiter.apply(fitting);
    EXPECT_TRUE(fitting == tone(0.9f));
}

TEST_F(AudioTest, keepsTheLengthOfSoundsWithoutADevice) {
    // A second is 60 frames, and the first frame adds one: 61. In the same way half a second gives
    // 31.
    EXPECT_EQ(framesOf(audio().play("second.wav")), 61);   // its first frame is its time 0
    EXPECT_EQ(framesOf(audio().play("second.wav")), 61);   // now from memory
    EXPECT_EQ(framesOf(audio().play("half.wav")), 31);
    // A damaged file still gets an id, which is over after one frame, while a missing one is
    // refused at once with kInvalid.
    EXPECT_EQ(framesOf(audio().play("damaged.wav")), 1);
    EXPECT_EQ(audio().play("missing.wav"), Audio::kInvalid);

    const int loop = audio().play("half.wav", true, 0.5f);
    runner->run(5);
    EXPECT_TRUE(audio().isPlaying(loop));
    EXPECT_EQ(audio().getVolume(loop), 0.5f);
    audio().setVolume(loop, 0.25f);
    EXPECT_EQ(audio().getVolume(loop), 0.25f);
    audio().stop(loop);
    // A stopped sound no longer has a volume, whatever was set before.
    EXPECT_EQ(audio().getVolume(loop), 0);
}

TEST_F(AudioTest, standsStillInTheBackground) {
    const int id = audio().play("half.wav");
    runner->run(0.25f);
    runner->enterBackground();
    runner->run(3);
    runner->enterForeground();
    // The 3 seconds in the background do not count: 0.25 + 0.2 = 0.45 s of 0.5 have been played
    // here, and the next 0.1 s passes the end.
    runner->run(0.2f);
    EXPECT_TRUE(audio().isPlaying(id));
    runner->run(0.1f);
    EXPECT_FALSE(audio().isPlaying(id));
}

// Two requests for the same file get two answers, and forgetting the file while it is loading
// takes none of them away. No answer is given inside the call to preload, so callers need not
// expect their callback before it returns.
TEST_F(AudioTest, answersEveryPreloadOnceAndLater) {
    std::vector<std::string> answers;
    const auto preload = [&](const std::string& file) {
        audio().preload(file, [&answers, file](bool ok) { answers.push_back(file + (ok ? " ok" : " failed")); });
    };
    preload("long.wav");
    preload("long.wav");
    preload("missing.wav");
    preload("damaged.wav");
    audio().forget("long.wav");
    EXPECT_TRUE(answers.empty());
    runner->run(0.1f);
    // The order in which different files are answered is left open, so the answers are sorted
    // before comparing.
    std::sort(answers.begin(), answers.end());
    EXPECT_EQ(answers,
              (std::vector<std::string>{"damaged.wav failed", "long.wav ok", "long.wav ok", "missing.wav failed"}));

    answers.clear();
    preload("long.wav");
    runner->step();
    preload("long.wav");   // from memory, later all the same
    // Only the earlier request has been answered; the second waits for the next step although its
    // sound is in memory.
    EXPECT_EQ(answers.size(), 1u);
    runner->step();
    EXPECT_EQ(answers.size(), 2u);

    preload("second.wav");
    runner = nullptr;   // what still waits is dropped
    EXPECT_EQ(answers.size(), 2u);
}

TEST_F(AudioTest, takesOggInPlaceOfMp3WhenToldSo) {
    // The files are all wav data under other names, since the content decides how they are
    // decoded. Their lengths tell which one was played: 31 frames for half a second, 15 + 1 = 16
    // for a quarter.
    assets.write("a.mp3", wavFile(0.5));
    assets.write("a.ogg", wavFile(0.25));
    assets.write("a.wav", wavFile(0.5));
    assets.write("b.mp3", wavFile(0.5));
    start();
    EXPECT_EQ(framesOf(audio().play("a.mp3")), 31);
    EngineConfig::setAndroidMp3ReplaceOgg(true);
    // The switch works even for a name that was played just before, so the earlier sound must not
    // be handed out again.
    EXPECT_EQ(framesOf(audio().play("a.mp3")), 16);
    EXPECT_EQ(framesOf(audio().play("a.wav")), 16);
    // There is no b.ogg, so the file that was asked for is played.
    EXPECT_EQ(framesOf(audio().play("b.mp3")), 31);
}

// With SDL's device that plays to nobody, at real speed.
TEST_F(AudioTest, mixesASecondSourceOnTheDevice) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    start(true);
    ASSERT_TRUE(hasSoundDevice());
    // The mixer input runs on the device's thread while the test reads these, hence the atomics.
    std::atomic<int> frames{0};
    std::atomic<float> loudest{0};
    setMixerInput([&](float* samples, int count) {
        loudest = std::max(loudest.load(), *std::max_element(samples, samples + 2 * count));
        frames += count;
    });
    const int id = audio().play("half.wav");
    EXPECT_TRUE(runner->runUntil([&] { return !audio().isPlaying(id) && frames > 0; }, 20));
    EXPECT_GT(loudest, 0.4f);   // the player's sound was there before
    // Once the input is taken away it must not be called again, as it refers to locals of this
    // test. The unchanged frame count below checks that.
    setMixerInput({});
    const int before = frames;
    runner->runUntil([] { return false; }, 0.1f);
    EXPECT_EQ(frames, before);
    runner = nullptr;
    EXPECT_FALSE(hasSoundDevice());
}

// Silencing a sound must end in a fade. For the last block in which something was heard, the peak
// of the whole block is compared with the peak of its end: loud at first and below 0.06 at last
// means that it faded out within the block.
TEST_F(AudioTest, fallsSilentWithoutAClick) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    start(true);
    struct Case {
        const char* what;
        void (*silence)(int id);
    };
    for (const auto& c : {
             Case{"stopped", [](int id) { audio().stop(id); }},
             Case{"all stopped", [](int) { audio().stopAll(); }},
             Case{"muted", [](int) { audio().setMuted(Bus::effects, true); }},
         }) {
        SCOPED_TRACE(c.what);
        std::atomic<float> loudest{0}, loudestAtEnd{0};   // of the last call in which something was heard
        std::atomic<bool> isSilent{true};
        setMixerInput([&](float* samples, int frames) {
            const std::span all(samples, 2 * size_t(frames));
            if (std::ranges::max(all) > 0) {
                loudest = std::ranges::max(all);
                // A 440 Hz wave at 48000 frames a second takes about 109 frames, so 110 surely
                // contain a top; fewer could look quiet by chance. Times 2 for both sides. A block
                // needs at least that many frames.
                loudestAtEnd = std::ranges::max(all.last(2 * 110));   // a whole wave
            }
            isSilent = std::ranges::max(all) == 0;
        });
        const int id = audio().play("second.wav", true);
        // The sound has to be at full height before it is silenced, or there would be no fade to
        // see.
        EXPECT_TRUE(runner->runUntil([&] { return loudestAtEnd > 0.4f; }, 20));
        c.silence(id);
        EXPECT_TRUE(runner->runUntil([&] { return bool(isSilent); }, 20));
        // The input refers to the atomics of this round, so it is removed before they are read and
        // go out of scope.
        setMixerInput({});
        EXPECT_GT(loudest, 0.4f);
        EXPECT_LT(loudestAtEnd, 0.06f);
    }
}

// With SDL's device that plays into a file.
TEST_F(AudioTest, pausesWithoutAClick) {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    // SDL reads both variables when it opens the device, so they come before the loudspeaker.
    setenv("SDL_DISKAUDIOFILE", (assets / "heard.raw").c_str(), 1);
    Loudspeaker loudspeaker([](float* samples, int frames) { std::fill_n(samples, 2 * frames, 0.5f); });
    ASSERT_TRUE(loudspeaker.isOpen());
    std::vector<float> heard;
    // Reads all that the device has written so far and tells whether the newest sample stands
    // exactly at the level. Bytes of an incomplete float at the end are left out.
    const auto reaches = [&](float level) {
        const std::string bytes = assets.read("heard.raw");
        heard.resize(bytes.size() / sizeof(float));
        if (heard.empty()) return false;
        std::memcpy(heard.data(), bytes.data(), heard.size() * sizeof(float));
        return heard.back() == level;
    };
    // Each round waits until the file shows the new level, so the recording holds a complete way
    // down and up again.
    for (const bool isPaused : {false, true, false}) {
        loudspeaker.pause(isPaused);
        ASSERT_TRUE(runner->runUntil([&] { return reaches(isPaused ? 0 : 0.5f); }, 20));
    }
    const auto clicks = [](float a, float b) { return std::abs(a - b) > 0.001f; };
    // The source is constant, so neighbouring samples may differ only by the glide. With at most
    // 0.001 per sample, the way between 0.5 and 0 takes about 500 samples or more. The search
    // begins at the first full sample and so leaves out the start.
    EXPECT_TRUE(std::adjacent_find(std::ranges::find(heard, 0.5f), heard.end(), clicks) == heard.end());
}
