#include "game/app/updates/UserDataUpdater.h"

#include "engine/files/Settings.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/tasks/TaskUpdateChecker.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"

using engine::settings;

namespace {

struct Step {
    int from, to;
    void (*run)();
};
constexpr Step kSteps[] = {{1, 3, updates::fromV1ToV3}, {3, 4, updates::fromV3ToV4}, {4, 5, updates::fromV4ToV5}};

// Version 1 left no mark, and neither did the first builds of version 5. Only those have the player's own file.
int storedVersion() {
    const int unmarked = UserDataManager::getInstance()->wasFound() ? UserDataUpdater::kCurrentVersion : 1;
    return settings().getInt(UserDataUpdater::kVersionKey, unmarked);
}

void store(int version) {
    if (settings().getInt(UserDataUpdater::kVersionKey) == version) return;
    settings().setInt(UserDataUpdater::kVersionKey, version);
    settings().flush();
}

}   // namespace

void UserDataUpdater::checkUserDataUpdate() {
    if (CorvaneFile::getInstance()->isFirstLaunchGame()) return store(kCurrentVersion);
    int version = storedVersion();
    for (const Step& step : kSteps) {
        if (version != step.from) continue;
        step.run();
        version = step.to;
    }
    store(version);
    bworld::TaskUpdateChecker::finishWhatIsWhole();
    bworld::TaskUpdateChecker().checkUpdateChapter("");
}
