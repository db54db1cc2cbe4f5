#pragma once

#include "engine/base/Life.h"
#include "engine/base/RefPtr.h"
#include "kits/java/JavaSide.h"
#include "kits/java/ads/AdNetwork.h"
#include "kits/java/ads/AdWords.h"

#include <map>
#include <string>

namespace javaside {

class AdCard;
class AdStrip;

// The Java side's ads on a machine without ad networks: it loads, bids and fails as its AdNetwork says, and shows test
// ads over the game. Each answer comes in a later frame. Without a network nothing loads, but what is loaded shows.
//
// It lives inside the Runner's life. A Java side without one says that the player hasn't agreed to ads.
class AdLayer {
public:
    AdLayer(JavaSide& side, AdNetwork network);
    ~AdLayer();
    AdLayer(const AdLayer&) = delete;
    AdLayer& operator=(const AdLayer&) = delete;

    AdNetwork network;   // may be changed at any time
    AdWords words;

private:
    using Arguments = std::vector<engine::Value>;

    struct Slot {
        AdNetwork::Format format = AdNetwork::Format::unknown;
        bool isLoaded = false;
    };

    void provide(std::string_view name, std::string_view signature, std::function<void(const Arguments&)> body);
    void tell(adnative::Native native, Arguments arguments);
    void later(const std::string& adKey, std::function<void(const AdNetwork::Unit&)> answer);
    AdNetwork::Unit unitOf(const std::string& adKey);

    void requestConsent();
    void preload(const std::string& adKey);
    void queryPrice(const std::string& adKey);
    void show(const std::string& adKey);
    void openCard(const std::string& adKey, bool isVideo);
    void showBanner(const std::string& adKey);
    void hideBanner(const std::string& adKey);

    JavaSide& _side;
    std::map<std::string, Slot> _slots;   // by ad key
    bool _hasAgreed = false;
    engine::WeakPtr<AdCard> _card;   // both are the stage's
    engine::WeakPtr<AdStrip> _strip;
    std::string _bannerKey;   // in the strip
    engine::Life _life;
};

}   // namespace javaside
