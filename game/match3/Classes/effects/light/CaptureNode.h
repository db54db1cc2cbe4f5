#pragma once

#include "engine/nodes/Node.h"

#include <memory>

// Carries the board, and bends its picture where a bomb's shock wave runs. Without a wave it is a plain node.
class CaptureNode : public engine::Node {
public:
    // Takes the target's place in its parent and carries it. Null for a target without a parent.
    static CaptureNode* create(engine::Node* target);
    CaptureNode();
    ~CaptureNode() override;

    void addShockWave(engine::Vec2 centre);   // in the world; it ends by itself

    void update(float seconds) override;
    void visit(engine::Renderer& renderer, const engine::Mat4& parentTransform, uint32_t flags) override;

private:
    struct Capture;
    std::unique_ptr<Capture> _capture;
};
