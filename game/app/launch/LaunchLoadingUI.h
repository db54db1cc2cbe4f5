#pragma once

#include "engine/nodes/Layer.h"

namespace engine {
class ProgressNode;
class Sprite;
}   // namespace engine

// The first thing that a player sees: the logo, and a bar that fills. It takes its pictures out of memory when it goes.
class LaunchLoadingUI : public engine::Layer {
public:
    static LaunchLoadingUI* create();
    bool init() override;
    ~LaunchLoadingUI() override;

    void updateProgress(float percent);   // 0 to 100

private:
    engine::ProgressNode* _bar = nullptr;   // children
    engine::Sprite* _indicator = nullptr;
};
