#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"

namespace engine {

// Shows its children only where another node, the stencil, is drawn (or, inverted, only where it isn't). May nest.
class MaskNode : public Node {
public:
    static MaskNode* create(Node* stencil = nullptr);

    void setStencil(Node* stencil);   // null: everything shows. It lives and moves with this node, like a child
    Node* getStencil() const { return _stencil.empty() ? nullptr : _stencil[0]; }
    void setInverted(bool inverted) { _inverted = inverted; }
    bool isInverted() const { return _inverted; }
    // Stencil pixels count from this opacity on, 0 to 1. 1 (default): all that is drawn.
    void setAlphaThreshold(float threshold) { _threshold = threshold; }
    float getAlphaThreshold() const { return _threshold; }

    ~MaskNode() override;
    void visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) override;

protected:
    void takeOut(Node* child, bool cleanUp) override;
    const RefVector<Node>* protectedChildren() const override { return _isDrawing ? nullptr : &_stencil; }

private:
    RefVector<Node> _stencil;   // one or none
    bool _isDrawing = false;    // the stencil isn't drawn like a child
    bool _inverted = false;
    float _threshold = 1;
    DrawGroup _group;
    DrawCall _beforeStencil, _afterStencil, _afterChildren;
};

}   // namespace engine
