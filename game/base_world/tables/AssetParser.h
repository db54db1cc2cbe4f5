#pragma once

#include "engine/threads/Worker.h"
#include "game/base_world/tables/AssetInfo.h"

#include <optional>
#include <string>
#include <vector>

namespace assetproto {
class Asset;
}

namespace bworld {

// Reads the asset table while the game goes on loading, and fills the `AssetMgr` with it.
// A table that can't be read is empty, an asset that makes no sense is left out; each gives one log line.
class AssetParser {
public:
    void loadConfigFileDataAsync();
    void parseFile();   // waits for the reading, and begins it if nobody has

    // One more asset, at once.
    static void createAssetInfo(const std::string& assetId, const assetproto::Asset& asset);

private:
    static std::optional<AssetInfo> _createAssetInfo(const std::string& assetId, const assetproto::Asset& asset);

    bool _hasBegun = false;
    std::vector<AssetInfo> _assets;   // the reader's, until it is finished
    engine::Worker _reader;
};

}   // namespace bworld
