#pragma once

#include "engine/base/Single.h"
#include "game/minigames/MiniGame2Delegate.h"

// What the entry stories get from the app. Their levels are goods-sorting levels.
class MiniGame2DelegateImpl : public ministory2::MiniGame2Delegate, public engine::Singleton<MiniGame2DelegateImpl> {
public:
    void miniStoryLevelStart(const ministory2::StoryCfg& cfg) override;
    void miniStoryAllFinished() override;
    int getStarNum() override;
    void changeStarNum(int delta) override;
};
