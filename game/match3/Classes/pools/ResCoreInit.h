#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"

#include <functional>
#include <vector>

// Loads what every level needs, once in a run: sheets and shaders, then the pools.
class ResCoreInit : public engine::Singleton<ResCoreInit> {
public:
    ~ResCoreInit();

    // After the first of either, neither does anything.
    void loadRes();
    void loadResAsync(std::function<void(float percent)> progress, std::function<void()> finish);

private:
    void _initLoadFuns();
    void _waitForFiles();
    void _loadNextFunAsync();

    bool _loaded = false;
    std::function<void(float)> _progress;
    std::function<void()> _finish;
    std::vector<std::function<void()>> _steps;
    size_t _nextStep = 0;
    engine::Life _life;
};
