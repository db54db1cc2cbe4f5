#pragma once

#include <cstdint>

namespace engine {

// A date of the local calendar. Months count from 1, days of the week from Sunday = 0.
struct LocalTime {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    int weekDay = 4, yearDay = 0;
};

// The one source of time; any thread. With a virtual clock all of it moves only by the frames' steps.
class Clock {
public:
    // Since 1970.
    double now() const;
    int64_t seconds() const { return int64_t(now()); }
    int64_t milliseconds() const { return int64_t(now() * 1000); }

    double steadySeconds() const;      // never jumps
    double processorSeconds() const;   // used by this process

    LocalTime local(int64_t seconds) const;
    LocalTime local() const { return local(seconds()); }
    int64_t fromLocal(const LocalTime& time) const;

    // For the Runner and tests.
    void setVirtual(bool on);
    bool isVirtual() const;
    void advance(double seconds);
    void setNow(double seconds);   // virtual clock only
};

Clock& clock();

// The steps of frames don't add up exactly: what ends so many seconds after this frame ends in it.
inline constexpr double kSlack = 0.0005;

// Seconds since 1970.
namespace utils {
double gettime();
}

}   // namespace engine
