#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdAdapter.h"

#include <map>
#include <span>
#include <string>

namespace ad {

// The names of networks that are treated apart.
inline constexpr char kAdmob[] = "admob", kFacebook[] = "facebook", kCorvane[] = "corvane";

// A network's name in the configuration, and its ad type for each show type.
struct NetworkTypes {
    std::string_view name;
    AdType types[3];

    static AdType find(std::span<const NetworkTypes> networks, AdShowType showType, std::string_view name);
};

// Owns all ad units, one for each ad key, until the game ends. A key keeps the unit that was made for it first.
class AdAdapterFactory : public engine::Singleton<AdAdapterFactory> {
public:
    static AdType adTypeForPlatform(AdShowType showType, const std::string& platform);   // of a pool's units

    AdAdapter* getAdapter(const std::string& adKey) const;   // null when there is none
    AdAdapter* getOrCreateAdapter(AdShowType showType, const std::string& adKey, const std::string& platform);
    AdAdapter* getOrCreateBidderAdapter(AdType type, const std::string& adKey, const std::string& platform);

private:
    std::map<std::string, engine::RefPtr<AdAdapter>> _adapters;
};

}   // namespace ad
