/*
 * Keeps the list of running trees and ticks it from a scheduler timer. Each tree's _isListed flag
 * mirrors its place in the list, which prevents double entries and spares the search for trees
 * that aren't listed.
 */
#include "game/zyr_utils/agents/ZUBehaviacTreeManger.h"

#include "engine/schedule/Scheduler.h"
#include "game/zyr_utils/agents/ZUBehaviacTree.h"

#include <algorithm>
#include <utility>

namespace zyrutils {

namespace {

constexpr std::string_view kTimer = "ZUBEHAVIACTREEMANGER_SCHEDULER_KEY";

}   // namespace

ZUBehaviacTreeManger::ZUBehaviacTreeManger() {
    _startUpdate();
}

ZUBehaviacTreeManger::~ZUBehaviacTreeManger() {
    engine::scheduler().cancel(this, kTimer);
    for (ZUBehaviacTree* tree : _trees) {
        if (tree) tree->_isListed = false;
    }
}

void ZUBehaviacTreeManger::_addBehaviacTree(ZUBehaviacTree* tree) {
    if (!std::exchange(tree->_isListed, true)) _trees.push_back(tree);
}

void ZUBehaviacTreeManger::_removeBehaviacTree(ZUBehaviacTree* tree) {
    // Only emptied, since _update may be walking the list and erasing would shift the trees behind
    // it.
    if (std::exchange(tree->_isListed, false)) *std::ranges::find(_trees, tree) = nullptr;
}

void ZUBehaviacTreeManger::_startUpdate() {
    engine::scheduler().every(this, kTimer, 0, [this](float seconds) { _update(seconds); });
}

void ZUBehaviacTreeManger::_update(float) {
    // By index and with a fixed count, because a tree started meanwhile is appended and may move
    // the vector's storage.
    for (size_t i = 0, count = _trees.size(); i < count; ++i) {
        if (_trees[i]) _trees[i]->_update();
    }
    for (ZUBehaviacTree*& tree : _trees) {
        if (tree && !tree->isRunning()) std::exchange(tree, nullptr)->_isListed = false;
    }
    std::erase(_trees, nullptr);
}

}   // namespace zyrutils
