#include "host/robot/Stock.h"

#include "engine/app/Runner.h"
#include "engine/time/Clock.h"
#include "host/robot/Robot.h"
#include "host/robot/Sight.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <malloc.h>
#include <optional>
#include <sys/resource.h>

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace robot {
namespace {

// People walk about and sparks fly, so it is the least of some seconds that counts.
constexpr int kGlances = 20;
constexpr float kGlance = 0.25f;
constexpr long kSpareTimers = 1;         // one that waits for longer than that may be running or not
constexpr long kSpareKilobytes = 1024;   // later levels bring scenes and sounds of their own, which stay in caches

struct Pile {
    const char* name;
    long size;
    long spare = 0;   // by which it may grow
    bool isPooled = false;
};
using Stock = std::array<Pile, 5>;

long kilobytesInUse() {
#ifdef __SANITIZE_ADDRESS__
    return long(__sanitizer_get_current_allocated_bytes() / 1024);
#else
    const auto heap = mallinfo2();
    return long((heap.uordblks + heap.hblkhd) / 1024);
#endif
}

long mostMegabytesSoFar() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

Stock glance(Robot& robot) {
    robot.pass(kGlance);
    forgetEndedNodes();
    const engine::Runner::Counts counts = engine::Runner::current()->counts();
    return {{{"nodes", counts.nodes, 0, true},
             {"timers", counts.timers, kSpareTimers},
             {"listeners", counts.listeners},
             {"textures", counts.textures},
             {"kilobytes", kilobytesInUse(), kSpareKilobytes, true}}};
}

Stock takeStock(Robot& robot) {
    Stock least = glance(robot);
    for (int glances = 1; glances < kGlances; ++glances) {
        const Stock now = glance(robot);
        for (size_t i = 0; i < least.size(); ++i) least[i].size = std::min(least[i].size, now[i].size);
    }
    return least;
}

void print(const Stock& stock, int64_t played) {
    std::fprintf(stderr, "Stock after %d minutes:", int(played / 60));
    for (const Pile& pile : stock) std::fprintf(stderr, " %ld %s,", pile.size, pile.name);
    std::fprintf(stderr, " the whole program at most %ld MB\n", mostMegabytesSoFar());
}

void compare(const Stock& first, const Stock& now, long percent) {
    for (size_t i = 0; i < now.size(); ++i) {
        if (now[i].size <= first[i].size + first[i].spare + (first[i].isPooled ? first[i].size * percent / 100 : 0))
            continue;
        throw Robot::Failure{std::string(now[i].name) + " have piled up, from " + std::to_string(first[i].size) +
                             " to " + std::to_string(now[i].size)};
    }
}

}   // namespace

void teachStock(Robot& robot) {
    robot.learn("stock", [first = std::optional<Stock>(),
                          begun = engine::clock().seconds()](Robot& player, const Robot::Words& words) mutable {
        const Stock now = takeStock(player);
        print(now, engine::clock().seconds() - begun);
        if (!first) first = now;
        compare(*first, now, words.empty() ? 0 : std::atol(words[0].c_str()));
    });
}

}   // namespace robot
