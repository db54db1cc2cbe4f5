#pragma once

#include "engine/base/RefPtr.h"
#include "engine/nodes/Scene.h"
#include "host/testscene/TreeFiles.h"

namespace engine {
class Button;
class Canvas;
}   // namespace engine

namespace testscene {

class Mover;

// One of each kind of thing that the engine draws, kept in motion by a behaviour tree, to see at a glance whether the
// platform works.
class TestScene : public engine::Scene {
public:
    static TestScene* create();
    ~TestScene() override;
    bool init() override;
    void update(float seconds) override;

private:
    void addTexts();
    void addSprites();
    void addButton();
    void addEmitter();
    void addSkeleton();
    void addMask();
    void addCanvas();
    void startTree();
    void tapped();

    TreeFiles _treeFiles;
    Mover* _mover = nullptr;
    engine::RefPtr<engine::Button> _button;
    engine::RefPtr<engine::Canvas> _canvas;
    int _taps = 0;
};

}   // namespace testscene
