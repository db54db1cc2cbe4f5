#include "game/match3/Classes/boosters/GiftDraw.h"
#include "game/match3/Classes/boosters/IG_BoostGiftEgg.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"
#include "tests/match3/DrawnBoard.h"

#include <gtest/gtest.h>

namespace {

IG_BoostGiftEgg* showGift() {
    auto* gift =
        zyrutils::readScreen<IG_BoostGiftEgg>("giftEgg", {zyrutils::screenClass<IG_BoostGiftEgg>("IG_BoostGiftEgg")});
    engine::stage().scene()->add(gift);
    return gift;
}

}   // namespace

TEST(Boosters, takeTheirColourOrAnyAndAlwaysStartTheBoard) {
    struct Case {
        const char* before;
        std::vector<s_boost_mes> boosts;
        const char* after;
    };
    const Case cases[] = {
        {"R G B", {{kBoostBomb, kColorGreen}, {kBoostVer, kColorBlue}}, "R G* B|"},
        {"G! G- R 7", {{kBoostX, kColorGreen}}, "G G- R^ 7"},
        {"R 7", {{kBoostHor, kColorRed}, {kBoostX, kColorRed}}, "R- 7"},
    };
    DrawnBoard board(DrawnBoard::Art::samples);
    for (const Case& c : cases) {
        board.end();
        CtlLevelData::getInstance()->setLevelData(DrawnBoard::levelOf(c.before));
        M3GVar::_boostCandyFreeArray = c.boosts;
        engine::stage().scene()->add(LyGame::create());
        ASSERT_FALSE(CtlGameInput::getInstance()->canInput());
        board.view().showBoost();
        EXPECT_EQ(board.picture(), c.after);
        EXPECT_TRUE(CtlGameInput::getInstance()->canInput());
    }
}

TEST(Boosters, waitForTheFirstPieceToDropIn) {
    DrawnBoard board(".v", [](s_level_cfg& level) {
        level.isDrop = true;
        level.rules[RULE_NAME[0]] = {{kCandyNormal, kColorRed, 0, 1}};
    });
    M3GVar::_boostCandyFreeArray = {{kBoostBomb, kColorBlue}};
    board.view().showBoost();
    board.settle();
    EXPECT_EQ(board.picture(), "R*");
}

TEST(Boosters, growToTheirFullSizeAlthoughTheyAreMovedAtOnce) {
    DrawnBoard board("R #", {}, DrawnBoard::Art::samples);
    M3GVar::_boostCandyFreeArray = {{kBoostBomb, kColorRed}};
    board.view().showBoost();
    board.runner.run(0.1f);
    board.view().playTouchMoveToBlock({0, 0}, {1, 0});
    board.runner.run(1);
    const GameCandy* bomb = board.board().getCandy({0, 0});
    EXPECT_EQ(bomb->getScale() * bomb->getChildren().front()->getScale(), 1);
}

TEST(Gift, mostlyHoldsTwoOfDifferentColoursAndThenMostlyAnX) {
    Match3World world;
    int pairs = 0, withX = 0;
    for (int i = 0; i < 2000; ++i) {
        const std::vector<s_boost_mes> gift = drawGift({kColorRed, kColorBlue});
        if (gift.size() == 1) continue;
        ++pairs;
        withX += giftTimeline(gift).find("fei") != std::string::npos;
        EXPECT_NE(gift[0].color, gift[1].color);
    }
    EXPECT_NEAR(pairs / 2000.0, 0.61, 0.04);
    EXPECT_NEAR(double(withX) / pairs, 1 - 0.255 * 0.75, 0.04);
    EXPECT_EQ(giftTimeline({{kBoostBomb}, {kBoostVer}}), "heng_zha");
    EXPECT_NE(drawGift({})[0].color, kNoColor);
}

TEST(Gift, opensOnceAfterItsAdAndNotWhenItsPanelHasGone) {
    Match3World world(Match3World::Art::samples);
    M3Sdk::Done closeAd;
    M3Sdk::getInstance()->showInterstitial = [&](const std::string&, const M3Sdk::Done& closed) { closeAd = closed; };

    IG_BoostGiftEgg* gift = showGift();
    gift->openGift();
    gift->leave();
    world.runner.step();
    gift = showGift();
    closeAd();
    EXPECT_TRUE(M3GVar::_boostCandyFreeArray.empty());

    int opened = 0;
    gift->setCallBack([&] { ++opened; });
    gift->openGift();
    closeAd();
    const size_t drawn = M3GVar::_boostCandyFreeArray.size();
    closeAd();
    world.runner.run(1);
    EXPECT_GT(drawn, 0u);
    EXPECT_EQ(M3GVar::_boostCandyFreeArray.size(), drawn);
    EXPECT_EQ(opened, 1);
}
