#pragma once

#include "engine/base/Single.h"
#include "game/base_world/map/MapInterfaces.h"

#include <vector>

namespace bworld {

// Tells the people, at most once a frame, that new blocks stand on the map, so that each finds their place in the
// drawing order anew.
class BlockZorderMgr : public BlockLayerObserver, public engine::Singleton<BlockZorderMgr> {
public:
    BlockZorderMgr();
    ~BlockZorderMgr() override;

    // Not ours. One that is added twice is told twice; removing takes both. Both may be called while observers are
    // told.
    void addObserver(BlockZorderObserver* observer) { _observers.push_back(observer); }
    void removeObserver(BlockZorderObserver* observer) { std::erase(_observers, observer); }

    void onAddBlockNode(const std::string&) override { _isChanged = true; }
    void onRemoveBlockNode(const std::string&) override {}

    void update(float seconds);
    void notifyObservers();

private:
    std::vector<BlockZorderObserver*> _observers;
    bool _isChanged = false;
};

}   // namespace bworld
