#pragma once

#include "game/base_world/BaseWorldDelegate.h"
#include "game/base_world/tasks/TaskPlayer.h"

namespace bworld {

// The one entry into the home world, for everything outside of it.
class BaseWorldSys {
public:
    static BaseWorldSys* getInstance();

    void init();
    void setBaseWorldDelegate(BaseWorldDelegate* delegate) { _delegate = delegate; }   // null: nobody; not ours
    BaseWorldDelegate* getBaseWorldDelegate() const { return _delegate; }
    void setTaskPlayerDelegate(TaskPlayerDelegate* delegate);

    // Reads the tables of objects in the background; `parseConfig` waits for them.
    void loadConfigFileDataAsync();
    void parseConfig();

private:
    BaseWorldDelegate* _delegate = nullptr;
};

}   // namespace bworld
