#pragma once

#include "engine/math/Vec.h"

#include <functional>
#include <string>

namespace engine {
class Node;
}

namespace building {

// What the home building wants of the game around it: a place for its panels, texts, and the player's stars.
class BuildingDelegate {
public:
    virtual engine::Node* getTopRootNode() = 0;   // null: no panel can open
    // Asked while a thing is pressed: false when something else lies over the map by now.
    virtual bool canOfferLooks() = 0;
    virtual void showDownloadBtn() = 0;
    virtual void hideDownloadBtn() = 0;
    virtual void updateBtnTaskTip() = 0;
    virtual std::string getMultiLanguage(std::string key) = 0;
    virtual void costPropertyNum(std::string type, std::string amount) = 0;
    virtual void popupNoPropertyLayer4StartTask(std::string type) = 0;
    // `done` runs once, when the cost has arrived.
    virtual void playCostPropertyAnim4StartTask(const engine::Vec2& position, std::string type, std::string amount,
                                                std::function<void()> done) = 0;
    virtual void popupExecUnallowedTaskTips() = 0;
    virtual engine::Vec2 getMapInitOffset() = 0;
    virtual void taskFinished(const std::string& taskId, const bool& succeeded) = 0;

protected:
    ~BuildingDelegate() = default;
};

}   // namespace building
