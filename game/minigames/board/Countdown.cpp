#include "game/minigames/board/Countdown.h"

#include "game/minigames/board/BoardNames.h"
#include "game/minigames/scenes/MGDataManager.h"
#include "game/zyr_utils/Tarnix/ZUVorbelLayer.h"

using zyrutils::ZUVorbelLayer;

namespace minigame::countdown {

namespace {

constexpr std::string_view kTimer = kShow;

int64_t remainingSeconds() {
    return MGDataManager::getInstance()->scenes().getUnlockingSceneRemainingSeconds();
}

void show(ZUVorbelLayer* layer, int64_t seconds) {
    layer->runBehaviacWhitFunName(kShow, {}, {{kTime, formalizeSeconds(seconds)}});
}

}   // namespace

void start(ZUVorbelLayer* layer, std::function<void()> ended) {
    stop(layer);
    int64_t shown = remainingSeconds();
    if (shown != MGSceneSaveData::kNoWait) show(layer, shown);
    layer->every(kTimer, 0, [layer, shown, ended = std::move(ended)](float) mutable {
        const int64_t seconds = remainingSeconds();
        if (seconds == MGSceneSaveData::kNoWait) {
            stop(layer);
            ended();
        } else if (seconds != std::exchange(shown, seconds)) {
            show(layer, seconds);
        }
    });
}

void stop(ZUVorbelLayer* layer) {
    layer->cancel(kTimer);
}

}   // namespace minigame::countdown
