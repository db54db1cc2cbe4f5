#include "game/merge6/Classes/merge6/board/merge6LevelRoot.h"

#include "engine/base/RefPtr.h"
#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdConditionGameResume.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/AdUtils.h"
#include "game/merge6/Classes/merge6/scene/corvaneSDKObj.h"

#include <memory>
#include <utility>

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

void merge6LevelRoot::watchVideo(const std::string& placement, const std::function<void()>& rewarded,
                                 const std::function<void()>& failed) {
    if (_isWatchingVideo || ad::AdUtils::shared()->adUtilsVideo->isShowing()) return;
    _isWatchingVideo = true;
    const auto isOver = std::make_shared<bool>(false);
    const auto whenOver = [this, isOver, node = engine::WeakPtr<engine::Node>(getLevelNode())](const auto& then) {
        return [this, isOver, node, then] {
            if (std::exchange(*isOver, true)) return;
            const engine::RefPtr<engine::Node> held = node.get();
            if (held) _isWatchingVideo = false;
            if (then) then();
        };
    };
    showVideo(placement, whenOver(rewarded), whenOver(failed));
}

bool merge6LevelRoot::isBehindAd() const {
    return _isWatchingVideo || ad::AdConditionGameResume::shared()->nativeAdShowing;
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
