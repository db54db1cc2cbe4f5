#include "engine/audio/MusicReader.h"
#include "engine/audio/Voice.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/media/Tune.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace samples {
namespace {

using engine::SoundData;

TEST(Music, staysPackedAndSoundsAsIfDecodedAtOnce) {
    Tune tune = readTune(parseSource(R"("C4 4 flute, E4, G4")", "tune"));
    tune.loop = true;
    const std::string file = playTune(tune);
    const auto music = engine::decodeSound(engine::Bytes(file.begin(), file.end()));
    ASSERT_TRUE(music);
    ASSERT_TRUE(music->samples.empty());
    EXPECT_NEAR(music->seconds(), 12, 0.001);

    engine::MusicReader reader(music);
    const auto all = reader.read(0, music->frames());
    ASSERT_GT(std::ranges::max(all.last(SoundData::kRate)), 100);
    engine::Voice packed, plain;
    packed.data = music;
    plain.data = std::make_shared<SoundData>(SoundData{{all.begin(), all.end()}});
    packed.loop = plain.loop = true;

    // Twice over the seam, and now and then unheard.
    constexpr size_t kFrames = 7001;
    for (size_t call = 0; call * kFrames < 2.1 * double(music->frames()); ++call) {
        std::vector<float> heard(2 * kFrames), wanted(2 * kFrames);
        const bool isHeard = call % 20 != 3;
        packed.play(isHeard ? heard.data() : nullptr, kFrames, {});
        plain.play(isHeard ? wanted.data() : nullptr, kFrames, {});
        ASSERT_TRUE(heard == wanted) << call;
    }
}

}   // namespace
}   // namespace samples
