#pragma once

#include <vector>

namespace minigame {

// The level at which each mini-game goes on, by scene id. What is missing or damaged reads as the first level.
class MGLevelSaveData {
public:
    static constexpr int kFirstLevel = 1;

    explicit MGLevelSaveData(int sceneCount);

    int getStartLevelId(int sceneId) const;
    void setStartLevelId(int sceneId, int level);
    void noteWin(int sceneId, int level);   // it goes on behind this one, or where it did
    void insertScene(int sceneId);          // a new one; those from there on move up

private:
    static std::vector<int> load(int atLeast);
    static void save(const std::vector<int>& levels);
};

}   // namespace minigame
