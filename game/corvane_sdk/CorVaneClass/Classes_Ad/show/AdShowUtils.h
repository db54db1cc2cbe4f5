#pragma once

#include "engine/base/Ref.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Json;
}

namespace ad {

class AdAuction;
class AdPreloader;
struct AdPage;
struct AdSection;

struct AdPoolItem {
    std::string adKey, poolName;
    int priority = 0;
};

// What banners, interstitials and videos have in common: their pages, and the pools, bidders and auction that keep
// them in stock. All is empty until the mediation starts.
class AdShowUtils : public engine::Ref {
public:
    explicit AdShowUtils(AdShowType showType);
    ~AdShowUtils() override;

    void init(const engine::Json& config);

    void preloadAllAdWithPageCheckFalse();
    void reloadModel();
    void onPause();

    const std::vector<AdPoolItem>& getAllPoolMap() const;   // highest priority first
    std::vector<std::string> getPageNames() const;
    virtual std::string getCurrentShowingPageName() const = 0;
    AdPreloader* getPreloader() const { return _preloader.get(); }

protected:
    static bool isServing();   // the mediation has started, and the player's consent stands

    const AdPage* findPage(const std::string& name) const;       // null when the configuration has none
    const AdPage* findOpenPage(const std::string& name) const;   // null also when it may show no ad now

    void reportFailure(const char* reason) const;
    void reportClosedPage() const { reportFailure("show_condition_check_fail"); }
    void reportNothingLoaded() const;

    const AdShowType _showType;
    const std::unique_ptr<AdSection> _section;
    std::unique_ptr<AdAuction> _auction;
    std::unique_ptr<AdPreloader> _preloader;
};

}   // namespace ad
