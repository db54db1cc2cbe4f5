/*
 * Queues each resource group's images, plists and shaders on the loader of its key, then starts
 * that loader in the background at fixed moments of the game.
 */
#include "game/match3/Classes/pools/ResAsyncMgr.h"

#include "game/zyr_utils/loading/ResLoader.h"

namespace match3 {

void ResAsyncMgr::preLoadInitRes() {
    load(M3_LVPOP);
    load(M3_CORE);
}

void ResAsyncMgr::onGameOnEnter() {
    load(M3_ALL);
}

void ResAsyncMgr::onRoundOver(int movesLeft, int goalUnitsLeft) {
    constexpr int kNearTheEnd = 4;
    if (movesLeft <= kNearTheEnd) load(M3_FAIL);
    if (goalUnitsLeft <= kNearTheEnd) load(M3_WIN);
}

zyrutils::ResLoader* ResAsyncMgr::loaderOf(const M3ResourceGroup& group) {
    zyrutils::ResLoader* loader = zyrutils::ResLoader::instance(group.loaderKey);
    // Groups are told apart by address, so a later request gets the same loader without queuing
    // the files again.
    if (_queued.insert(&group).second) {
        loader->addImgs2Load(group.imgs);
        loader->addPlists2Load(group.plists);
        loader->addShaders2Compile(group.shaders);
    }
    return loader;
}

void ResAsyncMgr::load(const M3ResourceGroup& group) {
    loaderOf(group)->startLoadAsync({}, {});
}

}   // namespace match3
