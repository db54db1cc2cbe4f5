#pragma once

#include "engine/base/Single.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace bworld {

// What the player has made of the home: the state of each thing, and which tasks, stories and triggers are done.
//
// It lives in "world_sys_userdata.dat". All that one frame changes reaches the disk together, with the other saves.
class UserData : public engine::Singleton<UserData> {
public:
    using StateNames = std::vector<std::string>;   // from the outermost machine inward
    using Flags = std::unordered_map<std::string, bool>;

    UserData();
    ~UserData();

    StateNames getObjectState(const std::string& object) const;   // empty when none is saved
    void setObjectState(const std::string& object, const StateNames& states);
    void setObjectStates(const std::unordered_map<std::string, StateNames>& states);
    void clearObjectData();

    // Each kind has ids of its own. What was never set is false.
    bool getStoryFinish(const std::string& id) const;
    void setStoryFinish(const std::string& id, bool flag) { setStoryFinish(Flags{{id, flag}}); }
    void setStoryFinish(const Flags& flags);
    bool getSubTaskFinish(const std::string& id) const;
    void setSubTaskFinish(const std::string& id, bool flag) { setSubTaskFinish(Flags{{id, flag}}); }
    void setSubTaskFinish(const Flags& flags);
    bool getTaskFinish(const std::string& id) const;
    void setTaskFinish(const std::string& id, bool flag) { setTaskFinish(Flags{{id, flag}}); }
    void setTaskFinish(const Flags& flags);
    bool getSectionFinish(const std::string& id) const;
    void setSectionFinish(const std::string& id, bool flag) { setSectionFinish(Flags{{id, flag}}); }
    void setSectionFinish(const Flags& flags);
    bool getChapterFinish(const std::string& id) const;
    void setChapterFinish(const std::string& id, bool flag) { setChapterFinish(Flags{{id, flag}}); }
    void setChapterFinish(const Flags& flags);
    bool getPartFinish(const std::string& id) const;
    void setPartFinish(const std::string& id, bool flag) { setPartFinish(Flags{{id, flag}}); }
    void setPartFinish(const Flags& flags);
    void clearTaskData();   // these six; triggers stay

    bool getTriggered(const std::string& name) const;
    void setTriggered(const std::string& name, bool flag) { setTriggered(Flags{{name, flag}}); }
    void setTriggered(const Flags& flags);

    std::string getPlayerName() const;
    void setPlayerName(const std::string& name);

    std::string getResMd5FromLocalData(const std::string& name) const;   // empty when none is saved
    void saveResMd5ToLocalData(const std::string& name, const std::string& md5);

private:
    struct File;
    std::unique_ptr<File> _file;
};

}   // namespace bworld
