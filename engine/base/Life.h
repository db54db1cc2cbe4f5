#pragma once

#include <memory>
#include <utility>

namespace engine {

// A member of objects that are no Ref: what is guarded by it runs only as long as the owner lives.
// Every callback that may come late (a video, a download, a timer on a foreign target) goes through it.
class Life {
public:
    Life() = default;
    Life(const Life&) {}   // a copied owner has a life of its own
    Life& operator=(const Life&) { return *this; }

    // `f` as long as the owner lives, then nothing (and an empty result).
    template <class F> auto guard(F f) const {
        return [weak = std::weak_ptr<char>(_token), f = std::move(f)](auto&&... arguments) mutable {
            using Result = decltype(f(std::forward<decltype(arguments)>(arguments)...));
            if (weak.expired()) return Result();
            return f(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    // For code that calls out and wants to know whether it may touch its owner afterwards.
    std::weak_ptr<char> token() const { return _token; }

private:
    std::shared_ptr<char> _token = std::make_shared<char>();
};

}   // namespace engine
