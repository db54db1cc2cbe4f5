#pragma once

#include "engine/base/Single.h"
#include "game/base_world/tasks/TaskSys.h"

// Counts the chapters and tasks that the player has finished, and tells the game's makers of each.
class MultiLinkNodeDelegateImpl final : public bworld::MultiLinkNodeDelegate,
                                        public engine::Singleton<MultiLinkNodeDelegateImpl> {
public:
    void onNodeFinish(const bworld::MultiLinkNode* node) override;
    void onStartTriggered(const bworld::MultiLinkNode*) override {}
    void onEndTriggered(const bworld::MultiLinkNode*) override {}
};
