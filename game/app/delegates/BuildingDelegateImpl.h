#pragma once

#include "engine/base/Single.h"
#include "game/building/BuildingDelegate.h"

// Lets the home's tasks be paid with the player's stars, and gives its panels their place over the map.
class BuildingDelegateImpl final : public building::BuildingDelegate, public engine::Singleton<BuildingDelegateImpl> {
public:
    engine::Node* getTopRootNode() override;
    bool canOfferLooks() override;
    engine::Vec2 getMapInitOffset() override;
    std::string getMultiLanguage(std::string key) override;

    // The map's buttons have no such marks.
    void showDownloadBtn() override {}
    void hideDownloadBtn() override {}
    void updateBtnTaskTip() override {}

    // Stars are the only currency, whatever `type` says.
    void costPropertyNum(std::string type, std::string amount) override;
    void popupNoPropertyLayer4StartTask(std::string type) override;
    void playCostPropertyAnim4StartTask(const engine::Vec2& position, std::string type, std::string amount,
                                        std::function<void()> done) override;

    void popupExecUnallowedTaskTips() override;   // shows the download that the task waits for
    void taskFinished(const std::string& taskId, const bool& succeeded) override;
};
