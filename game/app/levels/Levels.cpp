#include "game/app/levels/Levels.h"

#include "engine/app/Stage.h"
#include "game/merge6/Classes/merge6/entry/Merge6GameSystem.h"

using namespace engine;

namespace {

merge6::Merge6GameSystem& sorting() {
    return *merge6::Merge6GameSystem::getInstance();
}

}   // namespace

Levels::Kind Levels::running() const {
    if (_isMatch3Running) return Kind::match3;
    const std::optional<GameType> type = sorting().getRunningType();
    if (!type) return Kind::none;
    switch (*type) {
    case kMiniGameLevel: return Kind::miniGame;
    case kStoryRound1Level: return Kind::storyRound1;
    case kStoryRound2Level: return Kind::storyRound2;
    default: return sorting().isReplayShown() ? Kind::replay : Kind::home;
    }
}

Levels::Opening Levels::openHomeLevel() {
    return open([] { return sorting().startMerge6Game(); });
}

Levels::Opening Levels::openStoryLevel(const ministory2::StoryCfg& level) {
    return open([&] {
        Scene* scene = Scene::create();
        const bool isOpen = level.kind == ministory2::StoryCfg::kRound1
                                ? sorting().createMerge6GameForIntro1(scene, level.levelId, level.backdropFrameName)
                                : sorting().createMerge6GameForIntro2(scene);
        if (isOpen) stage().push(scene);
        return isOpen;
    });
}

Levels::Opening Levels::showReplay(const std::string& path) {
    return open([&] { return sorting().playRecordedGame(path); });
}

Levels::Opening Levels::openMiniGameLevel(int level, Node* parent, const std::function<void()>& won) {
    return open([&] { return sorting().createAdMerge6Game(parent, level, won); });
}

void Levels::closeMiniGameLevel() {
    if (running() == Kind::miniGame) sorting().onAdMerge6GameQuit();
}

Levels::Opening Levels::open(const std::function<bool()>& level) const {
    if (isBusy()) return Opening::busy;
    return level() ? Opening::done : Opening::broken;
}
