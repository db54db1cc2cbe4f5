#pragma once

#include "game/base_world/tables/Outlines.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace bworld {

enum kAssetBehaviorType {
    kAssetBehaviorNormal = 0,     // only shows its resource
    kAssetBehaviorSequence = 1,   // plays the timelines one after another
    kAssetBehaviorRandom = 2,     // plays one of them, drawn by weight
};

// One way in which an asset shows itself: a scene file or a skeleton, and which of its timelines play.
class AssetBehaviorInfo {
public:
    struct AssetTimeLine {
        std::string name;
        int ratio = 0;
    };
    struct Setup {
        std::string resType, resName, resTexture;
        bool isMerge = false, hasVorbel = false;
        std::string vorbelDelegateKey;
        kAssetBehaviorType type = kAssetBehaviorNormal;
        bool isLoop = false, isOverrideAreas = false;
        std::vector<AssetTimeLine> timeLines;
        AssetAreas areas;
    };
    explicit AssetBehaviorInfo(Setup setup) : _setup(std::move(setup)) {}

    const std::string& getResType() const { return _setup.resType; }
    const std::string& getResName() const { return _setup.resName; }
    const std::string& getResTexture() const { return _setup.resTexture; }   // the sheet; may be empty
    bool getIsMerge() const { return _setup.isMerge; }                       // the sheet joins its area's atlas
    bool hasVorbel() const { return _setup.hasVorbel; }                      // the scene runs by its scripts
    const std::string& getVorbelDekegateKey() const { return _setup.vorbelDelegateKey; }

    kAssetBehaviorType getAssetBehaviorType() const { return _setup.type; }
    bool isLoop() const { return _setup.isLoop; }
    const std::vector<AssetTimeLine>& getAssetTimeLines() const { return _setup.timeLines; }

    // Kept for the makers' tools. Blocks go by the outlines of the asset.
    bool isOverrideAreas() const { return _setup.isOverrideAreas; }
    const Polygons& getAreaVertices(kAssetAreaType type) const { return _setup.areas[type]; }

private:
    Setup _setup;
};

// A picture of the home world, which any number of blocks may show: its behaviours by name, and its outlines.
class AssetInfo {
public:
    using Behaviors = std::map<std::string, AssetBehaviorInfo>;
    AssetInfo(std::string assetId, Behaviors behaviors, AssetAreas areas) :
        _assetId(std::move(assetId)), _behaviors(std::move(behaviors)), _areas(std::move(areas)) {}

    const std::string& getAssetId() const { return _assetId; }
    const Behaviors& getBehaviors() const { return _behaviors; }
    const AssetBehaviorInfo* findBehavior(const std::string& name) const {
        const auto found = _behaviors.find(name);
        return found == _behaviors.end() ? nullptr : &found->second;
    }

    const Polygons& getAreaVertices(kAssetAreaType type) const { return _areas[type]; }
    void setAreaVertices(kAssetAreaType type, const Polygons& polygons) { _areas[type] = polygons; }

private:
    std::string _assetId;
    Behaviors _behaviors;
    AssetAreas _areas;
};

}   // namespace bworld
