#pragma once

#include "engine/base/Life.h"
#include "engine/base/RefPtr.h"
#include "game/app/launch/GameLauncher.h"
#include "game/app/launch/LaunchLoadingUIController.h"
#include "game/app/launch/LaunchWelcomePageController.h"

namespace zyrutils {
class TarnixLayer;
}

// The game as players start it: a loading page, the entry stories or the welcome page, and then the home map.
class ReleaseGameLauncher : public GameLauncher {
protected:
    bool _createGame(engine::Scene* scene) override;

private:
    void startLoading(engine::Scene* scene);
    void onLoaded(engine::Scene* scene);
    void startEntryStory(engine::Scene* mapScene, const engine::RefPtr<engine::Node>& map,
                         zyrutils::TarnixLayer* curtain);
    void _popLaunchWelcomePage(engine::Scene* scene, const engine::RefPtr<engine::Node>& map);
    void enterMap(engine::Scene* scene, engine::Node* map, zyrutils::TarnixLayer* curtain);
    void _onEnterMap();   // once, however often the player comes back to the map
    void _createRole();

    bool _mapEntered = false;
    engine::RefPtr<LaunchLoadingUIController> _loading;
    engine::RefPtr<LaunchWelcomePageController> _welcome;
    engine::Life _life;
};
