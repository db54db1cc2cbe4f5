#pragma once

#include "engine/nodes/Node.h"

#include <memory>

class EffectNode;

// Carries the board, and shows it through effects: each changes the picture that the ones before it have left. Without
// one it is a plain node.
class CaptureNode : public engine::Node {
public:
    // Takes the target's place in its parent and carries it. Null for a target without a parent.
    static CaptureNode* create(engine::Node* target);
    CaptureNode();
    ~CaptureNode() override;

    void addChildEffect(EffectNode* effect);   // kept until none is enabled any more
    void removeEffect(EffectNode* effect);

    void update(float seconds) override;
    void visit(engine::Renderer& renderer, const engine::Mat4& parentTransform, uint32_t flags) override;

private:
    struct Capture;
    std::unique_ptr<Capture> _capture;
};
