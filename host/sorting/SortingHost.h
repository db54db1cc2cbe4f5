#pragma once

#include "engine/nodes/Scene.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameDelegate.h"

namespace engine {
class Label;
}

namespace sorting {

// The goods-sorting game without the rest of the game around it: a button opens the next level, and the stars are
// counted.
class SortingHost : public engine::Scene, public merge6::Merge6GameDelegate {
public:
    static SortingHost* create(const std::string& record);   // the file of a game to show first, or ""
    ~SortingHost() override;
    bool init(const std::string& record);
    void onEnter() override;

    void mergeGameOnStart() override {}
    void mergeGameOnResurge() override {}
    void mergeGameOnEnd(const merge6::kMergeGameEndType&) override {}
    void mergeGameOnExit(merge6::LevelInfo) override {}
    int getPropNum(const std::string& name) override;
    void addPropNum(const std::string& name, const int& delta) override;
    int getMaxLevel() override;
    void setMaxLevel(const int&) override {}

private:
    engine::Label* _told = nullptr;   // a child
};

}   // namespace sorting
