#pragma once

#include "engine/nodes/Layer.h"
#include "game/zyr_utils/Tarnix/Answers.h"
#include "game/zyream/loaders/NodeLoaderLibrary.h"
#include "game/zyream/reader/ZYRReader.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"
#include "game/zyream/script/VorbelZyrManager.h"

#include <functional>
#include <map>
#include <string>

namespace zyrutils {

// A screen that runs by the scripts of its scene file. Game code calls the scripts' functions by name, sets variables
// for them, and hears what they notify, by a table: see Answers.h.
//
// A file that can't be read gives an empty layer, whose functions do nothing.
class ZUVorbelLayer : public engine::Layer, public zyream::NotifyDevelopmentDelegate {
public:
    using Notified = zyrutils::Notified;

    // Null library: the engine's node classes.
    static ZUVorbelLayer* createVorbelLayer(const std::string& fileName, zyream::NodeLoaderLibrary* library = nullptr);
    static ZUVorbelLayer* creatBatchVorbelLayer(const std::string& fileName, const zyream::SheetNames& plists,
                                                const zyream::SheetNames& textures);
    static ZUVorbelLayer* creatBatchVorbelLayer(const std::string& fileName, const zyream::SheetNames& plists);

    // Seen by the scripts of all scenes.
    static void setGlobalDataVar(const std::string& name, const std::string& value);
    // Seen by this file's scripts.
    void setCoderDataVar(const std::string& name, const std::string& value);

    // The name of the started run, "" when the file has no such function. What the function notifies before its first
    // wait arrives inside the call.
    virtual std::string runBehaviacWhitFunName(const std::string& function,
                                               const std::map<std::string, bool>& bools = {},
                                               const std::map<std::string, std::string>& texts = {});

    // One callback each; a new one replaces the old one. A script that waits goes on when `f` returns, unless `f` has
    // called the notification's `keepAnswer`. Without a callback nobody is there to answer.
    virtual void registerOnNotify(const Notified& f) { _onNotify = f; }
    virtual void registerOnEnter(const std::function<void()>& f) { _onEnter = f; }
    virtual void registerOnExit(const std::function<void()>& f) { _onExit = f; }

    virtual void setVorbelZyrManager(zyream::VorbelZyrManager* manager) { _vorbelManager = manager; }
    zyream::VorbelZyrManager* getVorbelZyrManager() const { return _vorbelManager; }   // null: no scripts
    engine::Node* getRoot() const { return _root; }   // of the file; null when it can't be read

    void onNotifyDevelopment(zyream::VorbelZyrManager* manager, zyream::NotifyDevelopmentWaiter* waiter,
                             const std::string& name, const std::string& param, bool isWait,
                             engine::Node* node) override;
    void onEnter() override;
    void onExit() override;

private:
    void read(zyream::ZYRReader* reader, const std::string& fileName);

    engine::RefPtr<zyream::VorbelZyrManager> _vorbelManager;
    engine::WeakPtr<engine::Node> _root;
    Notified _onNotify;
    std::function<void()> _onEnter, _onExit;
};

}   // namespace zyrutils
