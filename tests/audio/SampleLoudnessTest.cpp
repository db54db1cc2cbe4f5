/*
 * Decodes the sample sounds and measures them as a voice plays them, with the volume and looping
 * that their bank gives. Sounds played once have to begin and end near silence, loops have to run
 * smoothly over their seam, and the loudest moment of each must lie within a range.
 */
#include "engine/app/Runner.h"
#include "engine/audio/Voice.h"
#include "engine/files/Files.h"
#include "kits/sound/Bank.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numeric>

using namespace engine;

namespace {

constexpr size_t kMoment = SoundData::kRate / 5;   // about as long as the ear takes to judge

// The left side of what a voice plays next.
std::vector<float> hear(Voice& voice, size_t frames, float volume) {
    std::vector<float> both(2 * frames), left(frames);
    voice.play(both.data(), frames, Loudness() * volume);
    for (size_t i = 0; i < frames; ++i) left[i] = both[2 * i];
    return left;
}

float decibelsOfLoudestMoment(std::span<const float> samples) {
    float most = 0;
    // Moments overlap by half, so a short burst on the border of two is caught whole by another.
    for (size_t at = 0; at < samples.size(); at += kMoment / 2) {
        const auto moment = samples.subspan(at, std::min(kMoment, samples.size() - at));
        most = std::max(most, std::inner_product(moment.begin(), moment.end(), moment.begin(), 0.f));
    }
    // The mean square in decibels: a steady 0.1 gives 0.01, so -20. Shorter sounds are still
    // divided by a full moment and count as quieter; silence gives minus infinity and fails the
    // lower limit.
    return 10 * std::log10(most / kMoment);
}

void expectPleasant(const std::string& file, float volume, bool loops) {
    SCOPED_TRACE(file);
    Voice voice;
    voice.data = decodeSound(file);
    ASSERT_TRUE(voice.data);
    voice.loop = loops;
    const size_t length = voice.data->frames();

    std::vector<float> heard;
    if (loops) {   // two seconds on each side of the seam
        constexpr size_t kSeam = 2 * SoundData::kRate;
        // Plays on without a buffer until two seconds before the end, so a loop must be at least
        // that long.
        voice.play(nullptr, length - kSeam, Loudness() * volume);
        heard = hear(voice, 2 * kSeam, volume);
        // The first sample after the seam should continue the line of the last two: after 0.10 and
        // 0.12 it may be 0.134 to 0.146.
        EXPECT_NEAR(heard[kSeam], 2 * heard[kSeam - 1] - heard[kSeam - 2], 0.006f) << "it clicks at its seam";
    } else {
        heard = hear(voice, length, volume);
        EXPECT_LT(std::max(std::abs(heard.front()), std::abs(heard.back())), 0.01f) << "it clicks at an end";
    }
    const float decibels = decibelsOfLoudestMoment(heard);
    EXPECT_GT(decibels, -35);
    // Loops have to stay 4 decibels lower, which leaves room for the sounds played over them.
    EXPECT_LT(decibels, loops ? -19 : -15);
}

}   // namespace

TEST(SampleSounds, neitherClickNorDrownEachOther) {
    // Has to live as long as the test, since the files are read through it.
    const Runner runner({.graphics = false, .assets = ASSETS});
    for (const std::string name : {"sample.bnk", "rizor.bnk"}) {
        const auto bank = sound::Bank::parse(files().text("Res_Sound/" + name), "Res_Sound/");
        ASSERT_TRUE(bank);
        for (const auto& [id, event] : bank->events)
            for (const auto& [choice, media] : event.media) expectPleasant(media->file, event.volume, event.loop);
    }
    expectPleasant("MergeRemoveRes_背景音乐.ogg", 1, true);
    for (const std::string name : {"移动音效", "按钮音效", "combo_1", "combo_2", "combo_3", "combo_4", "combo_5"})
        expectPleasant("MergeRemoveRes_" + name + ".ogg", 1, false);
}
