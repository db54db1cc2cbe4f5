/*
 * Keeps one stored count of finished chapters and one of finished tasks, and sends each new count
 * to the level statistics as a negative number.
 */
#include "game/app/delegates/MultiLinkNodeDelegateImpl.h"

#include "engine/files/Settings.h"
#include "game/app/player/UserGroupManager.h"
#include "game/corvane_sdk/CorVaneClass/Statistics/CorvaneLevelStatistics.h"

namespace {

// Reports travel in the place of a level's number, counting down from their base.
void countAndReport(const char* key, int base) {
    // The third finished chapter is sent as -9000 - 3 = -9003, the third task as -10003. The two
    // ranges stay apart up to 1000 chapters.
    const int count = engine::settings().getInt(key) + 1;
    engine::settings().setInt(key, count);
    CorvaneLevelStatistics::getInstance()->statistics_event_with_level(UserGroupManager::getInstance()->getUserGroup(),
                                                                       base - count);
}

}   // namespace

void MultiLinkNodeDelegateImpl::onNodeFinish(const bworld::MultiLinkNode* node) {
    if (node->getNodeType() == bworld::MLNT_CHAPTER) countAndReport("STORAGE_KEY_FOR_CHAPTER_CNT", -9000);
    if (node->getNodeType() == bworld::MLNT_TASK) countAndReport("STORAGE_KEY_FOR_TASK_CNT", -10000);
}
