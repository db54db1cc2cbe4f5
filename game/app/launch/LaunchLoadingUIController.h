#pragma once

#include "engine/base/RefPtr.h"
#include "game/app/launch/LaunchLoadingUI.h"

#include <functional>

// Loads all that the home map needs behind the loading page, and builds the map meanwhile. The page goes with it.
class LaunchLoadingUIController : public engine::Ref {
public:
    static LaunchLoadingUIController* create();
    bool init() { return true; }
    ~LaunchLoadingUIController() override;

    void popLaunchLoadingPage(engine::Node* parent);
    // `done` runs once, when everything is here. It may drop this object.
    void startLoadResAsync(const std::function<void()>& done);
    engine::Node* getMapNd() const { return _map; }   // on no stage yet

private:
    void _updateResLoadProgress(const float& percent);
    void _onLoadResFinished();

    engine::RefPtr<LaunchLoadingUI> _page;
    engine::RefPtr<engine::Node> _map;
    std::function<void()> _done;
};
