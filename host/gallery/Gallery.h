#pragma once

#include "engine/base/RefPtr.h"
#include "engine/nodes/Scene.h"
#include "game/zyream/script/NotifyDevelopmentDelegate.h"

#include <string>

namespace engine {
class Button;
class Label;
}   // namespace engine

namespace zyrutils {
class ZUVorbelLayer;
}

namespace gallery {

class Effect;

// Shows a single scene file without the game around it, for those who draw scenes and for the robot.
//
// Pages and pop-ups run by their scripts; the gallery answers them as the game would, as far as a scene needs it, and
// writes down what they tell. Effects play their timelines one after the other. What has closed can be opened again.
// The name of a particle file, "NAME.json" or "NAME.plist", shows its particles.
class Gallery : public engine::Scene {
public:
    static Gallery* create(const std::string& sceneFile);
    bool init(const std::string& sceneFile);

    engine::Node* getScreen() const { return _screen.get(); }   // null while it is closed

private:
    void open();
    void openParticles(engine::Node* particles);
    void openEffect(Effect* effect);
    void openPage(zyrutils::ZUVorbelLayer* page);
    void openPopup();
    void answer(const zyrutils::VorbelNotifyData& data);
    void closed();

    std::string _file;
    engine::RefPtr<engine::Node> _screen;   // while it is open
    engine::RefPtr<engine::Label> _told;    // the newest notifications
    engine::RefPtr<engine::Button> _again;
};

}   // namespace gallery
