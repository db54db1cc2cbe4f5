#pragma once

#include "engine/base/Single.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameDelegate.h"

// What the goods-sorting game gets from the app. The map's music comes back with the map.
class Merge6GameDelegateImpl : public merge6::Merge6GameDelegate, public engine::Singleton<Merge6GameDelegateImpl> {
public:
    void mergeGameOnStart() override;
    void mergeGameOnResurge() override;
    void mergeGameOnEnd(const merge6::kMergeGameEndType&) override {}
    void mergeGameOnExit(merge6::LevelInfo info) override;

    int getPropNum(const std::string& name) override;
    void addPropNum(const std::string& name, const int& delta) override;
    int getMaxLevel() override;
    void setMaxLevel(const int& level) override;
};
