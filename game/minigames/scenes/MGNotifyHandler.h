#pragma once

#include "engine/base/Life.h"
#include "engine/base/RefPtr.h"
#include "game/minigames/scenes/MGConfManager.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <functional>
#include <vector>

namespace minigame {

// Does what the script of a mini-game asks for: levels, the sound switches, the player's goods, and the way back to the
// map. One handler serves one visit; a mini-game with more wishes gets a subclass from the delegate.
class MGNotifyHandler {
public:
    using Notification = zyrutils::VorbelNotifyData;

    virtual ~MGNotifyHandler() = default;

    void beginScene(int sceneId, engine::Node* layer);
    void quitScene();   // back to the map, unfinished
    bool isSceneOpen() const { return _layer; }

    // Nothing counts once the scene has been left.
    virtual void onNotifyDevelopment(const Notification& data);

protected:
    // Answers of a subclass, which are tried in their order until one has taken the notification. Only the subclass
    // asks them: notifications don't come here by themselves.
    using CustomedFunc = std::function<bool(const Notification& data)>;
    virtual void _addCustomedFunc(CustomedFunc f);
    virtual bool _onCustomedNotify(const Notification& data);

private:
    void onLevelWanted(const Notification& data);   // its script waits for the win
    void onFinished();
    void onMusicTapped(const Notification& data);
    void onSoundTapped(const Notification& data);
    void onPropChanged(const Notification& data);

    int _sceneId = kNoScene;
    int _firstLevel = 0;   // that wasn't won when the visit began
    engine::WeakPtr<engine::Node> _layer;
    bool _isFinished = false;
    std::vector<CustomedFunc> _customedFuncs;
    engine::Life _life;
};

}   // namespace minigame
