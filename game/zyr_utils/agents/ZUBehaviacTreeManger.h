#pragma once

#include "engine/base/Single.h"

#include <vector>

namespace zyrutils {

class ZUBehaviacTree;

// Ticks the running trees once a frame, in the order of their starts. Trees may start, end and go meanwhile; one that
// starts during a tick takes part from the next one on.
class ZUBehaviacTreeManger : public engine::Singleton<ZUBehaviacTreeManger> {
public:
    ZUBehaviacTreeManger();
    ~ZUBehaviacTreeManger();

    // A tree that has ended leaves by itself.
    void _addBehaviacTree(ZUBehaviacTree* tree);
    void _removeBehaviacTree(ZUBehaviacTree* tree);

private:
    void _startUpdate();
    void _update(float seconds);

    std::vector<ZUBehaviacTree*> _trees;   // null where one was removed, until the end of the next tick
};

}   // namespace zyrutils
