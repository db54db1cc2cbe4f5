#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/AlgoBase.h"

#include <algorithm>

namespace ad {

int AlgoBase::getNextIndexWithSuccess(int position, int count) {
    const int middle = getStartIndex(count);
    if (position < middle) return position + 1 == middle ? -1 : position + 1;
    if (position > middle && position == count - 1) return -1;
    return std::min(position + 2, count - 1);
}

// A failure never ends the pass: when in doubt the cheapest floor is tried, so that there is an ad at all.
int AlgoBase::getNextIndexWithFailure(int position, int count) {
    const int middle = getStartIndex(count);
    if (position <= middle) return std::max(position - 2, 0);
    return position == middle + 1 ? 0 : position - 1;
}

}   // namespace ad
