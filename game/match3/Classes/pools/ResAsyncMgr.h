#pragma once

#include "engine/base/Single.h"
#include "game/match3/Classes/tables/Resources.h"

#include <set>

namespace zyrutils {
class ResLoader;
}

namespace match3 {

// Loads each group of resources in the background, a little before it is needed, and once.
class ResAsyncMgr : public engine::Singleton<ResAsyncMgr> {
public:
    void preLoadInitRes();
    void onGameOnEnter();
    void onRoundOver(int movesLeft, int goalUnitsLeft);

    zyrutils::ResLoader* loaderOf(const M3ResourceGroup& group);   // with the group in its queue

private:
    void load(const M3ResourceGroup& group);

    std::set<const M3ResourceGroup*> _queued;
};

}   // namespace match3
