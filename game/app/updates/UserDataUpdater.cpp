#include "game/app/updates/UserDataUpdater.h"

#include "engine/files/Settings.h"
#include "game/app/player/UserDataManager.h"
#include "game/base_world/tasks/TaskUpdateChecker.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneFile.h"
#include "game/merge6/Classes/merge6/config/Constants.h"
#include "game/minigames/MiniGame2System.h"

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

// The Java side may have lost its file while the player still has theirs.
bool isNewPlayer() {
    return CorvaneFile::getInstance()->isFirstLaunchGame() && !UserDataManager::getInstance()->wasFound() &&
           !settings().has(UserDataUpdater::kVersionKey) && !settings().has(updates::kOldLevelKey);
}

void store(int version) {
    if (settings().getInt(UserDataUpdater::kVersionKey) == version) return;
    settings().setInt(UserDataUpdater::kVersionKey, version);
    settings().flush();
}

// The button on the map shows one number, and a tap opens the other. The larger one is what the player has reached.
void agreeOnLevel() {
    UserDataManager* player = UserDataManager::getInstance();
    const int shown = player->getMaxLevel(), opened = settings().getInt(merge6::kHomeLevelKey, 1);
    if (opened < shown) settings().setInt(merge6::kHomeLevelKey, shown);
    if (shown < opened) player->setMaxLevel(opened);
}

}   // namespace

void UserDataUpdater::checkUserDataUpdate() {
    if (isNewPlayer()) return store(kCurrentVersion);
    int version = storedVersion();
    for (const Step& step : kSteps) {
        if (version != step.from) continue;
        step.run();
        version = step.to;
    }
    // The entry stories are for new players. But the first one teaches to sort, which older versions didn't know.
    const bool isUpdate = settings().getInt(kVersionKey) != version;
    if (isUpdate && UserDataManager::getInstance()->getMaxLevel() > 1) ministory2::MiniGame2System::skipStories(1);
    store(version);
    agreeOnLevel();
    bworld::TaskUpdateChecker::finishWhatIsWhole();
    bworld::TaskUpdateChecker().checkUpdateSection("");
}
