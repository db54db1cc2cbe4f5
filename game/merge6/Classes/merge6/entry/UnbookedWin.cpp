#include "game/merge6/Classes/merge6/entry/UnbookedWin.h"

#include "engine/files/Settings.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameDelegate.h"

namespace merge6::unbookedwin {

namespace {

constexpr const char* kKey = "merge6_unbookedWin";

}   // namespace

void note(int level) {
    engine::settings().setInt(kKey, level);
}

void forget() {
    engine::settings().remove(kKey);
}

void book(Merge6GameDelegate& host) {
    const int won = engine::settings().getInt(kKey);
    if (won == 0) return;
    forget();
    if (engine::settings().getInt(kHomeLevelKey, 1) != won) return;
    engine::settings().setInt(kHomeLevelKey, won + 1);
    host.addPropNum(kStars, 1);
    host.setMaxLevel(won + 1);
}

}   // namespace merge6::unbookedwin
