#pragma once

#include "engine/base/Single.h"
#include "engine/base/Value.h"
#include "engine/math/Vec.h"
#include "game/base_world/BaseWorldDelegate.h"
#include "game/base_world/tasks/TaskPlayer.h"

#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {
class Action;
}

namespace bworld {

// The one entry into the home world, for everything outside of it. It holds nothing but its delegate.
class BaseWorldSys : public TaskPlayerDelegate, public engine::Singleton<BaseWorldSys> {
public:
    using Params = std::map<std::string, std::string>;

    void init();
    void setBaseWorldDelegate(BaseWorldDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BaseWorldDelegate* getBaseWorldDelegate() const { return _delegate; }
    void setTaskPlayerDelegate(TaskPlayerDelegate* delegate);

    // Reads the tables of objects in the background; `parseConfig` waits for them.
    void loadConfigFileDataAsync();
    void parseConfig();
    void setMergeTextureEnable(bool enable);

    // --- The files of the map's areas ---
    void downloadCurTaskRes();
    void checkResDownload();   // those of this chapter and the next, then newer versions
    // Whether all objects of the story stand in areas whose files are there.
    bool isReadyForStoryRes(const std::string& story) const;
    void onSubTaskStart(const TaskSubItem*) override {}
    void onSubTaskEnd(const TaskSubItem* subTask, bool completed) override;

    // --- Objects, as `ObjectSys` tells them ---
    void sendEventToObject(const std::string& object, const std::string& event, const Params& params,
                           const std::function<void(bool)>& done);
    // The object is in its new state at once, and that is saved.
    void sendEventToObjectByNoAnim(const std::string& object, const std::string& event);
    void setAgentData(const std::string& object, const Params& data);
    void fireEvent(const std::string& object, const std::string& event);
    void fireEvent(const std::string& object, const std::string& event, const std::string& p1,
                   const std::string& p2 = {}, const std::string& p3 = {});
    void saveUserData();
    void removeObjectArchive(const std::string& object);   // back to its first state, for good

    std::vector<std::string> getAllObjectNames() const;
    std::unordered_map<std::string, std::string> getObjectDescMap() const;
    engine::Vec2 getObjectPosition(const std::string& object) const;
    engine::Dict getCustomProperties(const std::string& object) const;
    std::string getStateMachineName(const std::string& object) const;
    std::vector<std::string> getRunningStateNames(const std::string& object) const;

    // --- Tasks (BaseWorldSys+Tasks.cpp) ---
    // Whether one of its steps is open, and has its files.
    bool isTaskRunnable(const std::string& taskId) const;
    void runTask(const std::string& taskId, const std::function<void(bool)>& done);   // see `TaskPlayer`
    void getTaskChainAbTestGroupList(std::vector<std::string>& groups) const;         // appends them

    // --- People, as `Character` tells them. An unknown id is no error (BaseWorldSys+People.cpp) ---
    void createCharacter(const std::string& id, const std::string& file);   // unless there is one
    engine::Node* getCharacterNode(const std::string& id) const;            // or null
    engine::Vec2 getCharacterHeight(const std::string& id) const;           // or (-1, -1)
    int characterBeginPlotSegment(const std::string& id);                   // or 0
    void characterEndPlotSegment(const std::string& id, int segment);
    // `done` runs once; for nobody at once.
    void sendOneOffEventToCharacter(int segment, const std::string& id, const std::string& event, const Params& params,
                                    const std::function<void()>& done);
    void sendLoopEventToCharacter(int segment, const std::string& id, const std::string& event, const Params& params);

    // --- The map ---
    // False when there is no map, on which it could run.
    bool mapRunAction(engine::Action* action);
    // Always (0,0): the places of cells are told by the map's floor.
    engine::Vec2 getGridToMapPos(engine::Vec2) const { return {}; }

private:
    void parseTaskChain();

    BaseWorldDelegate* _delegate = nullptr;
};

}   // namespace bworld
