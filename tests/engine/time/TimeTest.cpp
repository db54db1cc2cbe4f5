#include "engine/time/Clock.h"
#include "engine/time/Random.h"

#include <gtest/gtest.h>

#include <set>

// Inside, since the system has a clock() and a random() of its own.
namespace engine {

TEST(Clock, movesOnlyByItsStepsWhenVirtual) {
    clock().setVirtual(true);
    const double before = clock().now(), steady = clock().steadySeconds();
    clock().advance(0.5);
    EXPECT_EQ(clock().now(), before + 0.5);
    EXPECT_EQ(utils::gettime(), clock().now());
    clock().setNow(1e9);
    EXPECT_EQ(clock().seconds(), 1000000000);
    EXPECT_EQ(clock().steadySeconds(), steady + 0.5);
    clock().setVirtual(false);
    EXPECT_GT(clock().now(), 1.6e9);
}

TEST(Clock, knowsTheCalendarBothWays) {
    const LocalTime date{2024, 2, 29, 13, 5, 9};
    const int64_t seconds = clock().fromLocal(date);
    const LocalTime back = clock().local(seconds);
    EXPECT_EQ(back.month, 2);
    EXPECT_EQ(back.day, 29);
    EXPECT_EQ(back.hour, 13);
    EXPECT_EQ(back.weekDay, 4);
    EXPECT_EQ(back.yearDay, 59);
    EXPECT_EQ(clock().fromLocal(back), seconds);
}

TEST(Random, repeatsWhenFixed) {
    const auto run = [] {
        fixRandom(7);
        seedRand(uint32_t(clock().milliseconds()));   // must change nothing
        return std::tuple(random().uniform(0, 1000000), random().uniform(0.f, 1.f), rand31(), entropy32());
    };
    EXPECT_EQ(run(), run());
    fixRandom(1);
    std::set<int> seen;
    for (int i = 0; i < 200; ++i) seen.insert(random().uniform(-1, 2));
    EXPECT_EQ(seen, (std::set{-1, 0, 1, 2}));
    fixRandom(2);
    random().uniform(5.f, 5.f);
    const float second = random().uniform(0.f, 1.f);
    fixRandom(2);
    random().uniform(0.f, 1.f);
    EXPECT_EQ(random().uniform(0.f, 1.f), second);   // equal ends take their draw too
    freeRandom();
    seedRand(5);
    const int first = rand31();
    seedRand(5);
    EXPECT_EQ(rand31(), first);
}

}   // namespace engine
