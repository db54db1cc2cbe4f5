#include "host/robot/FrameCosts.h"

#include "engine/app/Runner.h"
#include "engine/render/Surface.h"
#include "host/robot/Robot.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>

namespace robot {
namespace {

constexpr int kFrames = 21;
using Milliseconds = std::chrono::duration<double, std::milli>;

// Without a window only fetching the picture paints it, which takes half as long again as a window's frame.
void paint(engine::Runner& runner) {
    runner.step(0);
    if (!runner.options().window) runner.picture();
}

void timeShot(Robot& robot, const Robot::Words& words) {
    if (words.size() != 1) throw Robot::Failure{"a shot needs a name of one word"};
    engine::Runner& runner = *engine::Runner::current();
    paint(runner);   // the driver compiles what is new to it

    std::array<Milliseconds, kFrames> frames;
    const std::clock_t workBefore = std::clock();
    for (Milliseconds& frame : frames) {
        const auto begun = std::chrono::steady_clock::now();
        paint(runner);
        frame = std::chrono::steady_clock::now() - begun;
    }
    const Milliseconds work = Robot::Seconds(double(std::clock() - workBefore) / CLOCKS_PER_SEC);

    std::ranges::sort(frames);
    std::printf("%s %.2f %.2f %d %.1f\n", words[0].c_str(), frames[kFrames / 2].count(), work.count() / kFrames,
                runner.counts().drawCalls, Milliseconds(robot.takeLongestFrame()).count());
}

}   // namespace

void timeShots(Robot& robot) {
    if (engine::Surface* surface = engine::Surface::current()) surface->hurry();
    robot.learn("shot", timeShot);
}

}   // namespace robot
