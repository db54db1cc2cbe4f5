/*
 * Clips drawing with the scissor test. set() stores the corners in world space, begin() projects
 * them at draw time and narrows a scissor box that is already on, and end() puts that box back.
 * When clips nest, each needs its own ClipBox and the inner one must end first. isClippedAway()
 * answers the matching question for a point by asking the ancestors.
 */
#include "engine/controls/ClipBox.h"

#include "engine/controls/ScrollView.h"
#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>

namespace engine {

void ClipBox::set(const Rect& rect, const Mat4& transform) {
    _corners[0] = transform.transformPoint(Vec3(rect.left(), rect.bottom(), 0));
    _corners[1] = transform.transformPoint(Vec3(rect.right(), rect.bottom(), 0));
    _corners[2] = transform.transformPoint(Vec3(rect.right(), rect.top(), 0));
    _corners[3] = transform.transformPoint(Vec3(rect.left(), rect.top(), 0));
}

// The target's projection and viewport are known only now, when the frame is really drawn.
void ClipBox::begin() {
    GLint viewport[4];
    glGetIntegerv(GL_VIEWPORT, viewport);
    const float* m = renderer().getProjection().m;
    // Starting inside out makes a rectangle beyond the right edge come out empty: low stays at 1
    // and high is clamped to 1.
    Vec2 low(1, 1), high(-1, -1);   // of the clip space, whose edges are the picture's
    for (const Vec3& p : _corners) {
        // Keeps the division from meeting a zero or negative w.
        const float w = std::max(m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15], 0.0001f);
        const float x = (m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12]) / w;
        const float y = (m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13]) / w;
        low = {std::min(low.x, x), std::min(low.y, y)};
        high = {std::max(high.x, x), std::max(high.y, y)};
    }
    const auto pixel = [](float edge, int from, int length) {
        // Maps -1 to 1 onto the viewport: 0 in one that starts at 0 and is 800 wide gives 400.
        return from + int(std::lround((std::clamp(edge, -1.f, 1.f) + 1) / 2 * float(length)));
    };
    int left = pixel(low.x, viewport[0], viewport[2]), right = pixel(high.x, viewport[0], viewport[2]);
    int bottom = pixel(low.y, viewport[1], viewport[3]), top = pixel(high.y, viewport[1], viewport[3]);

    _wasClipping = glIsEnabled(GL_SCISSOR_TEST);
    if (_wasClipping) {
        glGetIntegerv(GL_SCISSOR_BOX, _oldBox);
        left = std::max(left, _oldBox[0]);
        bottom = std::max(bottom, _oldBox[1]);
        right = std::min(right, _oldBox[0] + _oldBox[2]);
        top = std::min(top, _oldBox[1] + _oldBox[3]);
    }
    glEnable(GL_SCISSOR_TEST);
    // glScissor rejects negative sizes and would keep the old box, while zero lets nothing be
    // drawn.
    glScissor(left, bottom, std::max(right - left, 0), std::max(top - bottom, 0));
}

void ClipBox::end() {
    if (_wasClipping)
        glScissor(_oldBox[0], _oldBox[1], _oldBox[2], _oldBox[3]);
    else
        glDisable(GL_SCISSOR_TEST);
}

bool isClippedAway(const Node* node, Vec2 point) {
    // Begins at the parent, so a view doesn't clip itself.
    for (const Node* parent = node->getParent(); parent; parent = parent->getParent()) {
        const auto* view = dynamic_cast<const ScrollView*>(parent);
        if (view && view->isClipping() && !view->viewRectInWorld().contains(point)) return true;
    }
    return false;
}

}   // namespace engine
