#pragma once

#include "engine/nodes/Scene.h"
#include "game/match3/Classes/Match3GameDelegate.h"

namespace zyrutils {
class TarnixLayer;
}

namespace match3host {

// Match-3 without the rest of the game around it: a button opens the pop-up of the next level. It counts levels and
// stars for itself, apart from those of the home.
class Match3Host : public engine::Scene, public match3::Match3GameDelegate {
public:
    static Match3Host* create(int level);   // 0: where the player has got to
    ~Match3Host() override;
    bool init(int level);
    void onEnter() override;

    void m3GameOnStart() override {}
    void m3GameOnResurge() override {}
    void m3GameOnEnd(const match3::kM3GameEndType&) override {}
    void m3GameOnExit() override {}
    int getPropNum(const std::string& name) override;
    void addPropNum(const std::string& name, const int& delta) override;
    int getMaxLevel() override;
    void setMaxLevel(const int& level) override;
    int getInitMoveLimitChangedCnt() override { return 0; }

private:
    void show(const std::string& label, int number);
    void openPopup();

    zyrutils::TarnixLayer* _page = nullptr;   // a child
};

}   // namespace match3host
