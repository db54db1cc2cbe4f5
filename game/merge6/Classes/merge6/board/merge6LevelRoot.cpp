#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"

namespace {

struct RunningLevel {
    engine::WeakPtr<engine::Node> node;
};

}   // namespace

bool merge6LevelRoot::isHaveVideo(const std::string& placement) {
    return corvaneSDKObj::getInstance()->isHaveVideo(placement);
}

void merge6LevelRoot::showVideo(const std::string& placement, const std::function<void()>& rewarded,
                                const std::function<void()>& failed) {
    corvaneSDKObj::getInstance()->showVideo(placement, rewarded, failed);
}

engine::Node* getMainLayerPointer() {
    return engine::Single<RunningLevel>::get()->node;
}

void setMainLayerPointer(engine::Node* node) {
    engine::Single<RunningLevel>::get()->node = dynamic_cast<merge6LevelRoot*>(node) ? node : nullptr;
}

merge6LevelRoot* getMainLevel() {
    return dynamic_cast<merge6LevelRoot*>(getMainLayerPointer());
}
