#pragma once

#include "engine/base/Single.h"
#include "game/base_world/BaseWorldDelegate.h"
#include "game/building/objects/BuildingObject.h"

// Gives the home world its furniture, its stories and its zoom, and keeps the map's buttons out of the way while the
// player holds a thing.
class BaseWorldDelegateImpl final : public bworld::BaseWorldDelegate, public engine::Singleton<BaseWorldDelegateImpl> {
public:
    BaseWorldDelegateImpl() { _initObjectFactorys(); }

    // Meanwhile the map takes no touches.
    void playStory(std::string story, std::function<void()> success, std::function<void()> fail) override;
    void stopStory() override;
    std::vector<std::string> getObjectList(const std::string& story) override;

    float getMapMinScale() override;   // at which the map still fills the window
    float getMapMaxScale() override { return 2; }
    float getMapDefaultScale() override { return 0.75f; }

    void onObjectHandleEventStart(const std::string& object, const std::string& event) override;
    void onObjectHandleEventEnd(const std::string& object, const std::string& event, bool done) override;
    void mapOnEnter() override;
    void mapOnExit() override {}

    engine::Node* getAreaResDownloadTipsUI(const std::string& area) override;

    // The usual files, and all players in one group.
    std::string getObjectConfigFileName() override { return ""; }
    std::string getAssetConfigFileName() override { return ""; }
    std::string getTaskConfigFileName() override { return ""; }
    std::string getObjectAbTestGroupId() override { return ""; }
    std::string getTaskChainAbTestGroupId() override;
    void getTaskChainAbTestGroupList(std::vector<std::string>& groups) override;

    void _initObjectFactorys() override;
    void _initAssetVorbelDelegateCreators() override {}   // no picture of ours needs one

private:
    building::BuildingObjectFactory _furniture;
};
