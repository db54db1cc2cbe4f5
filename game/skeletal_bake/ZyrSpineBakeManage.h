#pragma once

#include <string>

// Keeps the baked animations of the game's figures.
class ZyrSpineBakeManage {
public:
    static ZyrSpineBakeManage* getInstance();

    // A missing file is none. With `piecewise` each animation is read when it is first wanted.
    void loadAnimationFileAsync(const std::string& fileName, const std::string& folder, bool piecewise);
};
