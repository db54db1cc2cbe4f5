/*
 * Sizes a new scene to the stage's visible area before Node::init runs.
 */
#include "engine/nodes/Scene.h"

#include "engine/app/Stage.h"

namespace engine {

Scene* Scene::create() {
    return createRef<Scene>();
}

bool Scene::init() {
    setContentSize(stage().getVisibleSize());
    return Node::init();
}

}   // namespace engine
