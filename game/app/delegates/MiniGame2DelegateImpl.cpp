#include "game/app/delegates/MiniGame2DelegateImpl.h"

#include "engine/app/Stage.h"
#include "engine/base/Single.h"
#include "game/app/player/UserDataManager.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

MiniGame2DelegateImpl* MiniGame2DelegateImpl::getInstance() {
    return engine::Single<MiniGame2DelegateImpl>::get();
}

void MiniGame2DelegateImpl::miniStoryLevelStart(const ministory2::StoryCfg& cfg) {
    merge6::Merge6GameSystem* levels = merge6::Merge6GameSystem::getInstance();
    if (levels->isBusy()) return;   // no level would come into the new scene
    engine::Scene* scene = engine::Scene::create();
    engine::stage().push(scene);
    if (cfg.kind == 1)
        levels->createMerge6GameForIntro1(scene, cfg.levelId, cfg.backdropFrameName);
    else
        levels->createMerge6GameForIntro2(scene);
}

void MiniGame2DelegateImpl::miniStoryAllFinished() {
    engine::stage().pop();
}

int MiniGame2DelegateImpl::getStarNum() {
    return UserDataManager::getInstance()->getStarNum();
}

void MiniGame2DelegateImpl::changeStarNum(int delta) {
    UserDataManager::getInstance()->changeStarNum(delta);
}
