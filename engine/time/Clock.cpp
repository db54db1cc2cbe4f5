/*
 * Gives calendar, steady and processor time, either from the system or from two numbers that move
 * only when told. `isMade` chooses between them at each call. setVirtual() puts the numbers at
 * their start, advance() moves both, and setNow() changes the calendar alone.
 */
#include "engine/time/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace engine {

namespace {

using std::chrono::duration;

// The virtual clock. The calendar can be set; steady and processor time only ever grow.
std::atomic<bool> isMade{false};
std::atomic<double> madeNow{0}, madeSteady{0};

template <class C> double secondsOf() {
    return duration<double>(C::now().time_since_epoch()).count();
}

void add(std::atomic<double>& time, double seconds) {
    double old = time;
    // On failure `old` gets the current value, so the next try adds to that and no other thread's
    // step is lost.
    while (!time.compare_exchange_weak(old, old + seconds)) {
    }
}

}   // namespace

double Clock::now() const {
    return isMade ? madeNow.load() : secondsOf<std::chrono::system_clock>();
}

double Clock::steadySeconds() const {
    return isMade ? madeSteady.load() : secondsOf<std::chrono::steady_clock>();
}

double Clock::processorSeconds() const {
    if (isMade) return madeSteady;
    timespec used{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &used);
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

LocalTime Clock::local(int64_t seconds) const {
    const time_t time = seconds;
    tm t{};
    if (!localtime_r(&time, &t)) return {};
    // The C library counts years from 1900 and months from 0: 124 and 0 become January 2024.
    return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday, t.tm_yday};
}

int64_t Clock::fromLocal(const LocalTime& time) const {
    tm t{};
    t.tm_year = time.year - 1900;
    t.tm_mon = time.month - 1;
    t.tm_mday = time.day;
    t.tm_hour = time.hour;
    t.tm_min = time.minute;
    t.tm_sec = time.second;
    t.tm_isdst = -1;   // the calendar knows
    // Fields out of range are carried over, so 32 January gives 1 February. `weekDay` and
    // `yearDay` are not read.
    return mktime(&t);
}

void Clock::setVirtual(bool on) {
    // Switching on twice doesn't set the time back. The numbers come before the switch, so a
    // thread that sees it on finds them ready.
    if (on && !isMade) {
        // A fixed date, so that runs repeat: Monday, 1 January 2024, 12:00 UTC.
        madeNow = 1704110400;
        madeSteady = 0;
    }
    isMade = on;
}

bool Clock::isVirtual() const {
    return isMade;
}

void Clock::advance(double seconds) {
    add(madeNow, seconds);
    add(madeSteady, seconds);
}

void Clock::setNow(double seconds) {
    madeNow = seconds;
}

Clock& clock() {
    static Clock clock;
    return clock;
}

double utils::gettime() {
    return clock().now();
}

}   // namespace engine
