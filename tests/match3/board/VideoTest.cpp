// Match-3's door to the ads, with the real ones behind it.

#include "game/match3/Classes/M3Sdk.h"
#include "tests/support/AdInstall.h"

#include <gtest/gtest.h>

// A "closed" for the second tap would end the level while the player watches the video that the first has started.
TEST(Match3Video, aSecondTapDoesNotCostItsReward) {
    AdInstall install;
    install.start();
    install.pass(10);
    M3Sdk& sdk = *M3Sdk::getInstance();
    ASSERT_TRUE(sdk.hasVideo(M3Sdk::kContinueVideo));

    std::string answers;
    const M3Sdk::Done rewarded = [&] { answers += "rewarded "; }, closed = [&] { answers += "closed "; };
    for (int tap = 0; tap < 2; ++tap) sdk.showVideo(M3Sdk::kContinueVideo, rewarded, closed);
    install.pass(10);
    EXPECT_EQ(answers, "rewarded ");
}
