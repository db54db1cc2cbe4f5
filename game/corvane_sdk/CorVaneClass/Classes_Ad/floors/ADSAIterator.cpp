#include "game/corvane_sdk/CorVaneClass/Classes_Ad/floors/ADSAIterator.h"

#include <algorithm>
#include <numeric>

namespace ad {

namespace {

// "a choose b", but no more than `cap`.
int _comb(int a, int b, int cap) {
    int64_t ways = 1;
    for (int i = 1; i <= std::min(b, a - b) && ways < cap; ++i) ways = ways * (a - i + 1) / i;
    return int(std::min<int64_t>(ways, cap));
}

}   // namespace

ADSAIterator::ADSAIterator(int lo, int hi, int n, int cap, Spacing spacing, uint32_t seed) : _lo(lo), _chance(seed) {
    const int width = std::max(hi - lo + 1, 0);
    n = std::clamp(n, 0, width);
    _pace = spacing == Spacing::whereItFits && width >= 2 * n - 1;
    _count = width - _pace * (n - 1);
    _remaining = _comb(_count, n, cap);
    _isRandom = _remaining == cap && _count > n;

    _combination.resize(size_t(n));
    _positions.resize(size_t(n));
    std::iota(_positions.begin(), _positions.end(), 0);
    if (n > 0) --_positions.back();   // one step before the first combination

    // A draw without spacing leaves the highest index out.
    if (_isRandom) _urn.resize(size_t(_pace ? _count : _count - 1));
    std::iota(_urn.begin(), _urn.end(), 0);
}

const std::vector<int>& ADSAIterator::getNextVector() {
    if (_isRandom)
        draw();
    else
        _getCombinationsByPace();
    for (size_t i = 0; i < _positions.size(); ++i) _combination[i] = _lo + _positions[i] + _pace * int(i);
    return _combination;
}

// The rightmost position that can still rise does, and those after it close up.
void ADSAIterator::_getCombinationsByPace() {
    const int n = int(_positions.size());
    int i = n - 1;
    while (i >= 0 && _positions[size_t(i)] == _count - n + i) --i;
    if (i >= 0) std::iota(_positions.begin() + i, _positions.end(), _positions[size_t(i)] + 1);
}

void ADSAIterator::draw() {
    for (size_t i = 0; i < _positions.size(); ++i) {
        std::swap(_urn[i], _urn[std::uniform_int_distribution<size_t>(i, _urn.size() - 1)(_chance)]);
        _positions[i] = _urn[i];
    }
    std::ranges::sort(_positions);
}

}   // namespace ad
