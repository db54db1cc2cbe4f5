#pragma once

#include <memory>
#include <string>

namespace zyrutils {
struct VorbelNotifyData;
}

namespace bworld {

class BlockVorbel;

// Hears what the scripts of a thing's picture notify. This class itself lets it pass.
class AssetVorbelDelegate {
public:
    virtual ~AssetVorbelDelegate() = default;
    virtual void onVorbelNotify(BlockVorbel* block, const zyrutils::VorbelNotifyData& data) {}
};

// Makes them by the keys in the asset table, with the creators of the world's delegate.
class AssetVorbelDelegateFactory {
public:
    // Never null: without a creator for the key, one that does nothing.
    static std::unique_ptr<AssetVorbelDelegate> createAssetVorbelDelegate(const std::string& key);
};

}   // namespace bworld
