#pragma once

namespace engine {
class Scene;
}

// Brings the game up on a scene. It lives as long as the game.
class GameLauncher {
public:
    virtual ~GameLauncher();

    bool launchGame(engine::Scene* scene);   // false without a scene
    // Whether the sounds and the SDK run, and so want to hear of the app's coming and going.
    bool isInitSdk() const { return _sdkStarted; }

protected:
    // What all scripts, screens and reports need, in the order in which they need each other.
    void _initGameEnvironment();
    virtual bool _createGame(engine::Scene* scene) = 0;

private:
    void _initSdk();

    bool _sdkStarted = false;
};
