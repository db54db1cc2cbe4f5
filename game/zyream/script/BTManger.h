#pragma once

#include "engine/base/Single.h"
#include "game/zyream/script/BehaviacFileManager.h"
#include "game/zyream/script/VorbelErrorInfo.h"

#include <map>
#include <string>

// What all behaviour trees of the game share: their files, their clock, and the variables that every scene's scripts
// see.
class BTManger : public engine::Singleton<BTManger> {
public:
    BTManger();
    ~BTManger();

    // The folder of all tree files; "" once the game has started.
    void setRootPath(const std::string& path) { _files.setRootPath(path); }

    // Scripts can run from now on. The clock starts at 0 and adds up the frames' seconds, so that scripts stand still
    // whenever the game does; a second call changes nothing.
    void startGame();
    void update(float seconds);
    void updateTime(float seconds);   // the clock alone, within a frame

    // They last as long as the program.
    void setGlobalDataVar(const std::string& name, const std::string& value) { _globals[name] = value; }
    std::string getGlobalDataVar(const std::string& name, VorbelErrorInfo& error) const;

private:
    behaviac::BehaviacFileManager _files;
    bool _isStarted = false;
    double _seconds = 0;
    int _frame = 0;
    std::map<std::string, std::string> _globals;
};
