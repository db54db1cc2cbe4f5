#pragma once

#include <algorithm>
#include <vector>

namespace bworld {

// Those who want to be told, each once and in the order of their coming. They may come and go while they are told.
template <class Listener> class Listeners {
public:
    void add(Listener* listener) {
        if (listener && !has(listener)) _all.push_back(listener);
    }
    void remove(Listener* listener) { std::erase(_all, listener); }

    template <class Method, class... Arguments> void tell(Method method, const Arguments&... arguments) const {
        for (Listener* listener : std::vector(_all)) {
            if (has(listener)) (listener->*method)(arguments...);
        }
    }

private:
    bool has(Listener* listener) const { return std::ranges::find(_all, listener) != _all.end(); }

    std::vector<Listener*> _all;
};

}   // namespace bworld
