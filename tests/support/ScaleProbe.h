#pragma once

#include "engine/nodes/Node.h"

// Tells how big what lies on a node is drawn.
class ScaleProbe : public engine::Node {
public:
    static ScaleProbe* on(engine::Node* node) {
        auto* probe = engine::createRef<ScaleProbe>();
        node->add(probe);
        return probe;
    }

    engine::Vec2 scale;   // at the last drawing

private:
    void draw(engine::Renderer&, const engine::Mat4& transform, uint32_t) override {
        scale = {transform.m[0], transform.m[5]};
    }
};
