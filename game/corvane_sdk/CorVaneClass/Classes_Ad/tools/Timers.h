#pragma once

#include <functional>
#include <string_view>

namespace ad {

// The timers of one object, by key and in the game's time. They end with it.
class Timers {
public:
    using Function = std::function<void()>;

    Timers() = default;
    Timers(const Timers&) = delete;
    Timers& operator=(const Timers&) = delete;
    ~Timers();

    // Each takes the place of a pending timer of its key: the time counts anew.
    void once(std::string_view key, float delay, Function f);
    void every(std::string_view key, float interval, Function f);

    void cancel(std::string_view key);
    bool isSet(std::string_view key) const;

    // Holds for later timers too. A paused timer keeps its elapsed time.
    void setPaused(bool paused);
    bool isPaused() const { return _isPaused; }

private:
    bool _isPaused = false;
};

}   // namespace ad
