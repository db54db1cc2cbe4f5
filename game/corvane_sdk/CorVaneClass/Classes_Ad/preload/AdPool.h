#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/AdPoolPreloader.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace ad {

// The units of one network for one show type, whose prices stand in a table.
struct AdPool {
    std::vector<AdAdapter*> adapters() const;   // those that have been made so far
    bool isLoading() const { return poolPreloader && poolPreloader->isRunning(); }
    void resestAdapterState() const;   // drops their ads

    std::string name;   // of the network
    std::vector<std::string> adKeys;
    std::unique_ptr<AdPoolPreloader> poolPreloader;   // null for a pool without a strategy, which never loads
};

using AdPools = std::map<std::string, AdPool>;

}   // namespace ad
