/*
 * Draws its stencil between two renderer calls and its children between the second and a third, so
 * that the children show only where the mask lets them. All of it goes into one group, which keeps
 * the sequence together when the global z is sorted.
 */
#include "engine/render/MaskNode.h"

namespace engine {

MaskNode* MaskNode::create(Node* stencil) {
    auto* mask = createRef<MaskNode>();
    if (mask) mask->setStencil(stencil);
    return mask;
}

MaskNode::~MaskNode() {
    setStencil(nullptr);
}

void MaskNode::setStencil(Node* stencil) {
    if (stencil == getStencil()) return;
    if (stencil) stencil->detach();
    if (Node* old = getStencil()) {
        disown(old, true);
        _stencil.clear();
    }
    if (!stencil) return;
    _stencil.push(stencil);
    adopt(stencil);
}

void MaskNode::takeOut(Node* child, bool cleanUp) {
    Node::takeOut(child, cleanUp);
    // Also covers a stencil that is detached by itself, so getStencil doesn't go on answering it.
    _stencil.erase(child);
}

void MaskNode::visit(Renderer& renderer, const Mat4& parentTransform, uint32_t flags) {
    Node* stencil = getStencil();
    if (!stencil || !isVisible()) {
        Node::visit(renderer, parentTransform, flags);
        return;
    }
    _group.set(getGlobalZ());
    renderer.push(&_group);
    // Reads _inverted and _threshold when the call runs, not now, so this node has to live until
    // then.
    _beforeStencil.set(0, [this, &renderer] { renderer.beginMask(_inverted, _threshold); });
    renderer.add(&_beforeStencil);
    // Its own changes are told by its own marks; ours we can't see here.
    stencil->visit(renderer, parentTransform.affineTimes(nodeToParent()), flags | kTransformChanged);
    _afterStencil.set(0, [&renderer] { renderer.useMask(); });
    renderer.add(&_afterStencil);
    _isDrawing = true;
    Node::visit(renderer, parentTransform, flags);
    _isDrawing = false;
    _afterChildren.set(0, [&renderer] { renderer.endMask(); });
    renderer.add(&_afterChildren);
    renderer.pop();
}

}   // namespace engine
