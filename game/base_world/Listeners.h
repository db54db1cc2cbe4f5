#pragma once

#include <algorithm>
#include <vector>

namespace bworld {

// Calls `tell` for each in turn. Who is taken off the list meanwhile isn't told any more, who joins it not yet.
template <class Listener, class Tell> void tellEach(const std::vector<Listener*>& listeners, Tell tell) {
    for (Listener* listener : std::vector(listeners)) {
        if (std::ranges::find(listeners, listener) != listeners.end()) tell(*listener);
    }
}

// Those who want to be told, each once and in the order of their coming. They may come and go while they are told.
template <class Listener> class Listeners {
public:
    void add(Listener* listener) {
        if (listener && std::ranges::find(_all, listener) == _all.end()) _all.push_back(listener);
    }
    void remove(Listener* listener) { std::erase(_all, listener); }

    template <class Method, class... Arguments> void tell(Method method, const Arguments&... arguments) const {
        tellEach(_all, [&](Listener& listener) { (listener.*method)(arguments...); });
    }

private:
    std::vector<Listener*> _all;
};

}   // namespace bworld
