#pragma once

#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"
#include "game/match3/Classes/tutorial/CtlTutorial.h"

class TutorialMask;
namespace zyrutils {
class TarnixLayer;
}

// One step of a lesson, added to the running scene: a shade with a hole, a hand that points there, and a bubble.
//
// While it is the current step the board takes only the swap that it asks for. It goes when that swap matches; one that
// points at a node goes with a touch. What it shows lies beside it in the scene, below the loading screen, and leaves
// with it; the node itself lies above everything, and keeps away the touches that the step doesn't want.
class TutorialNode : public engine::Node {
public:
    static constexpr int kShadeZ = 100, kGuidesZ = 200, kZ = 10001;

    static TutorialNode* create(int stepId);   // null for an unknown step
    bool init(int stepId);

    // Whose members a step may name; known weakly.
    static void registerFocusLayer(const std::string& name, engine::Node* layer);
    static void registerTutorialScene(const std::string& name, engine::Node* scene);

    void fadeIn();   // it is its turn
    void hideTutorial(engine::Vec2 touched);
    bool isTouchGuideCandy(LogicPos cell) const;
    bool isMergeGuideCandy(LogicPos cell);   // true once, for a piece that matches now

    void setVisible(bool visible) override;
    void onEnter() override;
    void onExit() override;

private:
    void createTutorial();
    void focusOnBoard();
    void focusOnNode(TutorialMask& mask);
    void addBlockers();
    void dropGuides();   // blockers, too
    void createTutorialDescNode();
    void showHandAt(engine::Vec2 point);
    engine::Node* findMember(const std::string& name) const;
    void arm();

    s_tutorial_step _step;
    engine::Rect _focusRect;   // in the world
    engine::WeakPtr<engine::Node> _mask;
    engine::WeakPtr<engine::Node> _guides;   // hand and bubble; null once it hides
    engine::WeakPtr<zyrutils::TarnixLayer> _hand;
    engine::WeakPtr<engine::TouchListener> _touches;
    bool _armed = false;
};
