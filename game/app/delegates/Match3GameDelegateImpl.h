#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/Match3GameDelegate.h"

// What the match-3 game gets from the app.
class Match3GameDelegateImpl : public match3::Match3GameDelegate, public engine::Singleton<Match3GameDelegateImpl> {
public:
    void m3GameOnStart() override;
    void m3GameOnResurge() override {}
    void m3GameOnEnd(const match3::kM3GameEndType&) override {}
    void m3GameOnExit() override;

    int getPropNum(const std::string& name) override;
    void addPropNum(const std::string& name, const int& delta) override;
    int getMaxLevel() override;
    void setMaxLevel(const int& level) override;

    // One group of players gets its levels by how well it did in the first ones.
    int getInitMoveLimitChangedCnt() override;
};
