#pragma once

#include <algorithm>
#include <vector>

namespace bworld {

// Calls `tell` for each in turn. Who is taken off the list meanwhile isn't told any more, who joins it not yet.
template <class Observer, class Tell> void tellEach(const std::vector<Observer*>& observers, Tell tell) {
    for (Observer* observer : std::vector(observers)) {
        if (std::ranges::find(observers, observer) != observers.end()) tell(*observer);
    }
}

}   // namespace bworld
