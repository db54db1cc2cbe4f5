#pragma once

#include "engine/base/Single.h"
#include "game/base_world/tables/AssetInfo.h"

#include <string>
#include <unordered_map>

namespace bworld {

// All assets by id. They stay where they are for the whole run, so blocks know theirs by pointer.
class AssetMgr : public engine::Singleton<AssetMgr> {
public:
    // The first of an id stays.
    void addAssetInfo(const std::string& assetId, AssetInfo info) { _assets.try_emplace(assetId, std::move(info)); }

    // Null when unknown.
    AssetInfo* getAssetInfo(const std::string& assetId) {
        const auto found = _assets.find(assetId);
        return found == _assets.end() ? nullptr : &found->second;
    }
    bool isEmpty() const { return _assets.empty(); }

private:
    std::unordered_map<std::string, AssetInfo> _assets;
};

}   // namespace bworld
