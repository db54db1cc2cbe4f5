#pragma once

#include <string>

// Why a step of a script had no effect. The script goes on; only a debugger reads this.
struct VorbelErrorInfo {
    int errorType = 0;   // 0: none, 1: found by the script's own checks, 2: something is missing in the scene
    std::string errorDes;
};
