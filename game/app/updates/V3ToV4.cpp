#include "engine/files/Settings.h"
#include "engine/text/Utf8.h"
#include "game/app/player/UserDataManager.h"
#include "game/app/updates/FinishedTasks.h"
#include "game/app/updates/UserDataUpdater.h"

namespace {

void movePlayer() {
    const engine::Settings& old = engine::settings();
    UserDataManager* player = UserDataManager::getInstance();
    // A single byte that is no UTF-8 would make the player's whole file unreadable.
    player->setPlayerName(engine::utf8::encode(engine::utf8::decode(old.getText("STORAGE_KEY_PLAYERNAME"))));
    player->setPrivacyPolicyStatus(old.getBool("STORAGE_KEY_PRIVACY_STATUS", true));
    player->changeStarNum(old.getInt("STORAGE_KEY_STARNUM"));
    player->setMaxLevel(old.getInt(updates::kOldLevelKey, 1));
}

// Version 4 has cut some tasks into other steps.
void correctTasks() {
    bworld::UserData* world = bworld::UserData::getInstance();
    FinishedTasks marks;
    if (world->getTaskFinish("m1_task_46")) {
        marks.subTasks["Mc3cqsFUXFcL"] = true;
        marks.stories["b0XApO2dWbJS"] = true;
    }
    if (world->getTaskFinish("m1_task_735")) {
        for (const char* id : {"dyJFXfs66aa3", "4oyes9Iv3iW4", "UMHyxSGNgNFE"}) marks.subTasks[id] = false;
        for (const char* id : {"m1_task_735_1", "2jJ0iHweDsAP", "Qn4Xk0RKdldt"}) marks.stories[id] = false;
    }
    if (world->getTaskFinish("m1_task_744")) {
        marks.tasks["m1_task_751"] = true;
        for (const char* id : {"L3nYSNT2Ros7", "wS0WCWSteEWe"}) marks.subTasks[id] = false;
        for (const char* id : {"m1_task_751_1", "m1_task_751_2"}) marks.stories[id] = false;
    }
    marks.save();

    if (world->getTaskFinish("m1_task_313") != world->getTaskFinish("m1_task_300"))
        world->setObjectState("pv1-g1户外右侧园区-359-大树-1584", {"旧样式状态", "待机状态"});
}

}   // namespace

void updates::fromV3ToV4() {
    movePlayer();
    correctTasks();
}
