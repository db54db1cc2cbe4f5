#include "engine/threads/Tasks.h"
#include "engine/base/Ref.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

// The part of a Runner that delivers what other threads hand over.
class Tasks : public testing::Test {
protected:
    void SetUp() override {
        handover::open();
        handover::setWaiting(true);
    }
    void TearDown() override {
        handover::close();
        tasks().end();
        releaseList::drain();
    }
    void frame(const std::function<void()>& input = {}) {
        handover::beginFrame();
        if (input) input();
        handover::run();
    }
    auto note(const char* text) {
        return [this, text] { told += text; };
    }

    std::string told;
};

void nap(int milliseconds) {
    std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}

}   // namespace

TEST_F(Tasks, answerInTheNextFrameInTheOrderOfTheRequests) {
    tasks().add(
        Queue::packing, [] { nap(20); }, note("slow "));
    tasks().add(
        Queue::other, [] {}, note("quick "));
    runOnEngineThread(note("posted "));
    tasks().add(
        Queue::other, [this] { runOnEngineThread(note("inner ")); }, note("last "));
    EXPECT_EQ(told, "");
    frame();
    EXPECT_EQ(told, "slow quick posted last inner ");
}

TEST_F(Tasks, whatAFramePostsWaitsForTheNext) {
    runOnEngineThread([this] {
        told += "a";
        runOnEngineThread(note("c"));
    });
    frame([this] { runOnEngineThread(note("b")); });
    EXPECT_EQ(told, "a");
    frame();
    EXPECT_EQ(told, "abc");
}

TEST_F(Tasks, aQueueWorksInStrictOrder) {
    std::string done;   // written by one worker only
    for (char c = 'a'; c <= 'z'; ++c) tasks().add(Queue::files, [&done, c] { done += c; });
    frame();
    EXPECT_EQ(done, "abcdefghijklmnopqrstuvwxyz");
}

TEST_F(Tasks, endingFinishesTheRunningJobAndDropsTheRest) {
    std::atomic<int> started = 0, finished = 0;
    const auto rest = std::make_shared<int>();   // held by the jobs that wait behind the first one
    const auto work = [&] {
        ++started;
        for (int i = 0; i < 5000 && rest.use_count() > 1; ++i) nap(1);
        ++finished;
    };
    tasks().add(Queue::files, work, note("never"));
    for (int i = 0; i < 2; ++i) {
        tasks().add(
            Queue::files, [work, rest] { work(); }, note("never"));
    }
    while (!started) nap(1);
    handover::close();
    tasks().end();
    tasks().add(Queue::files, [&] { ++started; });
    runOnEngineThread(note("never"));
    EXPECT_EQ(started, 1);
    EXPECT_EQ(finished, 1);
    handover::open();   // a new engine starts empty
    frame();
    EXPECT_EQ(told, "");
}

TEST_F(Tasks, manyThreadsKeepTheirOwnOrder) {
    std::vector<int> last(4, -1);
    std::vector<std::thread> threads;
    bool ordered = true;
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([&, t] {
            for (int i = 0; i < 500; ++i) {
                runOnEngineThread([&, t, i] { ordered = ordered && std::exchange(last[t], i) == i - 1; });
            }
        });
    }
    for (auto& thread : threads) thread.join();
    frame();
    EXPECT_TRUE(ordered);
    EXPECT_EQ(last, std::vector<int>(4, 499));
}
