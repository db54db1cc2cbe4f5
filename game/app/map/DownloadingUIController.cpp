#include "game/app/map/DownloadingUIController.h"

#include "engine/base/Single.h"
#include "game/app/map/MapNames.h"
#include "game/app/map/MapUIController.h"
#include "game/base_world/downloads/MapResDownloadManager.h"
#include "game/zyr_utils/Tarnix/VorbelPopupLayer.h"

#include <algorithm>

using namespace engine;
using bworld::MapResDownloadManager;
using zyrutils::ZUVorbelLayer;

namespace {

bool hasScreens(const std::string& area) {
    return std::ranges::find(download::kAreas, area) != std::end(download::kAreas);
}

// A screen that shows how far the download of its area is.
class DownloadWatcher : public bworld::MapResDownloadDelegate {
public:
    ~DownloadWatcher() override {
        MapResDownloadManager* downloads = Single<MapResDownloadManager>::peek();
        if (downloads && _key) downloads->removeDelegate(_area, _key);
    }

    void onAreaResDownloadPercent(const std::string&, const int& percent) override {
        show(download::kPercent, std::to_string(percent));
    }

protected:
    // A key that another screen of the area has stays that one's.
    void watch(ZUVorbelLayer* layer, const char* key) {
        _layer = layer;
        show(download::kPercent, "0");
        if (MapResDownloadManager::getInstance()->registerDelegate(_area, key, this)) _key = key;
    }

    void show(const char* variable, const std::string& value) {
        _layer->setCoderDataVar(variable, value);
        _layer->runBehaviacWhitFunName(download::kRefresh);
    }

    std::string _area;

private:
    ZUVorbelLayer* _layer = nullptr;   // a child of the screen
    const char* _key = nullptr;
};

class DownloadingTipsUI : public Node, private DownloadWatcher {
public:
    static DownloadingTipsUI* create(const std::string& area) {
        auto* badge = createRef<DownloadingTipsUI>();
        badge->_area = area;
        ZUVorbelLayer* layer = ZUVorbelLayer::createVorbelLayer(area + download::kBadgeFileEnd);
        const auto openPage = [area](auto&) { MapUIController::getInstance()->popupDownloadingPage(area); };
        layer->registerOnNotify(zyrutils::answering({{download::kBadgeTapped, openPage}}));
        badge->add(layer);
        layer->runBehaviacWhitFunName(download::kFloat);
        badge->watch(layer, download::kBadgeKey);
        return badge;
    }
};

class DownloadingPageUI : public zyrutils::VorbelPopupLayer, private DownloadWatcher {
public:
    static DownloadingPageUI* create(const std::string& area) {
        auto* page = createRef<DownloadingPageUI>();
        page->_area = area;
        page->setUp(download::kPage.name, download::kPage.file, {}, {});
        return page;
    }

private:
    void runOpening() override {
        VorbelPopupLayer::runOpening();
        getVorbelLayer()->setCoderDataVar(download::kSpeed, DownloadingUIController::speedText(0));
        watch(getVorbelLayer(), download::kPageKey);
    }

    void onAreaResDownloadSpeed(const std::string&, const double& bytesPerSecond) override {
        show(download::kSpeed, DownloadingUIController::speedText(bytesPerSecond));
    }
};

}   // namespace

Node* DownloadingUIController::getDownloadingTipsUI(const std::string& area) {
    return hasScreens(area) ? DownloadingTipsUI::create(area) : nullptr;
}

zyrutils::BasePopup* DownloadingUIController::getDownloadingPageUI(const std::string& area) {
    return hasScreens(area) ? DownloadingPageUI::create(area) : nullptr;
}

std::string DownloadingUIController::speedText(double bytesPerSecond) {
    constexpr int64_t kKilo = 1024;
    const auto bytes = int64_t(bytesPerSecond);
    if (bytes < kKilo) return std::to_string(bytes) + " Bps";
    if (bytes < kKilo * kKilo) return std::to_string(bytes / kKilo) + " KBps";
    return std::to_string(bytes / kKilo / kKilo) + " MBps";
}
