// Where a node lies: its place in the parent and in the world.

#include "engine/events/Touch.h"
#include "engine/nodes/Node.h"

#include <cmath>

namespace engine {

namespace {

// Degrees clockwise about z, as a turn in space.
Quat aboutZ(float degrees) {
    // Turned negative because the angles here count clockwise, while Quat::about counts the other
    // way, as place() also assumes.
    return Quat::about({0, 0, 1}, -toRadians(degrees));
}

}   // namespace

void Node::setPosition(Vec2 position) {
    if (_position == position) return;
    _position = position;
    markTransformDirty();
}

void Node::setPositionZ(float z) {
    if (_positionZ == z) return;
    _positionZ = z;
    markTransformDirty();
}

void Node::setScale(float scale) {
    _scale = {scale, scale, scale};
    markTransformDirty();
}

void Node::setScale(float x, float y) {
    _scale.x = x;
    _scale.y = y;
    markTransformDirty();
}

void Node::setScaleX(float x) {
    _scale.x = x;
    markTransformDirty();
}

void Node::setScaleY(float y) {
    _scale.y = y;
    markTransformDirty();
}

void Node::setScaleZ(float z) {
    _scale.z = z;
    markTransformDirty();
}

void Node::setRotation(float degrees) {
    // Both angles must match before the call can be skipped, since setRotationSkewX or
    // setRotationSkewY may have left them different.
    if (_rotationX == degrees && _rotationY == degrees) return;
    _rotationX = _rotationY = degrees;
    // A tilted node keeps its whole turn in one quaternion, so a new z angle means composing it
    // again from the stored x and y.
    if (_tilt) setTurn({_tilt->x, _tilt->y, degrees});
    markTransformDirty();
}

void Node::setRotationSkewX(float degrees) {
    _rotationX = degrees;
    markTransformDirty();
}

void Node::setRotationSkewY(float degrees) {
    _rotationY = degrees;
    markTransformDirty();
}

// Keeps _tilt only while x or y is non-zero. Null therefore means a flat node, which place() and
// getRotationQuat() work out from the plain angles.
void Node::setTurn(Vec3 degrees) {
    _rotationX = _rotationY = degrees.z;
    if (degrees.x == 0 && degrees.y == 0) {
        _tilt = nullptr;
    } else {
        if (!_tilt) _tilt = std::make_unique<Tilt>();
        _tilt->x = degrees.x;
        _tilt->y = degrees.y;
        // The rightmost factor acts first: x, then y, then z. setRotationQuat takes a turn apart
        // by the same order, so the two must change together.
        _tilt->turn = aboutZ(degrees.z) * Quat::about({0, 1, 0}, toRadians(degrees.y)) *
                      Quat::about({1, 0, 0}, toRadians(degrees.x));
    }
    markTransformDirty();
}

void Node::setRotation3D(Vec3 degrees) {
    setTurn(degrees);
}

Vec3 Node::getRotation3D() const {
    return {_tilt ? _tilt->x : 0, _tilt ? _tilt->y : 0, _rotationX};
}

void Node::setRotationQuat(const Quat& turn) {
    const Mat4 r = turn.toMatrix();
    // Rounding can push the matrix element slightly past 1, where asin gives NaN, hence the clamp.
    const float y = std::asin(std::fmax(-1.f, std::fmin(1.f, -r.m[2])));
    const float x = std::atan2(r.m[6], r.m[10]), z = std::atan2(r.m[1], r.m[0]);
    // z changes sign because it is stored clockwise.
    setTurn({toDegrees(x), toDegrees(y), -toDegrees(z)});
    // Has to follow setTurn, which creates or drops _tilt and fills it with a turn recomposed from
    // rounded angles.
    if (_tilt) _tilt->turn = turn;   // exactly as given
}

Quat Node::getRotationQuat() const {
    return _tilt ? _tilt->turn : aboutZ(_rotationX);
}

void Node::setSkewX(float degrees) {
    _skew.x = degrees;
    markTransformDirty();
}

void Node::setSkewY(float degrees) {
    _skew.y = degrees;
    markTransformDirty();
}

void Node::setAnchorPoint(Vec2 anchor) {
    if (_anchor == anchor) return;
    _anchor = anchor;
    markTransformDirty();
}

void Node::setIgnoreAnchorPointForPosition(bool ignore) {
    if (_ignoreAnchor == ignore) return;
    _ignoreAnchor = ignore;
    markTransformDirty();
}

void Node::setContentSize(Size size) {
    if (_contentSize == size) return;
    _contentSize = size;
    _resized = true;
    markTransformDirty();
}

// Rebuilds _toParent from the position, turn, scale, skew and anchor. At 90 degrees, up becomes
// (1, 0) and right becomes (0, -1), a clockwise quarter turn.
void Node::place() const {
    _placeDirty = false;
    const Vec2 pivot = getAnchorPointInPoints();

    // The two axes of the content: turned clockwise, then as long as the scale says.
    Vec3 right(1, 0, 0), up(0, 1, 0), out(0, 0, 1);
    if (_tilt) {
        right = _tilt->turn.rotate(right);
        up = _tilt->turn.rotate(up);
        out = _tilt->turn.rotate(out);
    } else if (_rotationX != 0 || _rotationY != 0) {
        const float x = toRadians(_rotationX), sine = std::sin(x), cosine = std::cos(x);
        up = {sine, cosine, 0};
        // _rotationX turns the up axis and _rotationY the right axis. Equal angles keep them
        // square and share one sine and cosine; different ones shear the content.
        if (_rotationY == _rotationX) {
            right = {cosine, -sine, 0};
        } else {
            const float y = toRadians(_rotationY);
            right = {std::cos(y), -std::sin(y), 0};
        }
    }
    right = right * _scale.x;
    up = up * _scale.y;
    out = out * _scale.z;
    if (_skew != Vec2()) {
        // Saved because the next line changes right, and up must lean along the axis as it was
        // before.
        const Vec3 straight = right;
        right += up * std::tan(toRadians(_skew.y));
        up += straight * std::tan(toRadians(_skew.x));
    }

    const Vec2 at = _ignoreAnchor ? _position + pivot : _position;
    // The corner is found by walking back from the anchor along the finished axes, so turn and
    // scale work about the anchor. With position (10, 20), pivot (50, 50) and the anchor ignored,
    // at is (60, 70): scale 1 puts the corner at (10, 20), scale 2 at (-40, -30).
    const Vec3 corner = Vec3(at, _positionZ) - right * pivot.x - up * pivot.y;
    _toParent = {
        {right.x, right.y, right.z, 0, up.x, up.y, up.z, 0, out.x, out.y, out.z, 0, corner.x, corner.y, corner.z, 1}};
}

Mat4 Node::parentToNode() const {
    return nodeToParent().inverse();
}

// Climbs to the root, putting each parent's transform on the left so that it acts after those
// below it. The walk is repeated on each call, so hold on to the result when converting many
// points.
Mat4 Node::nodeToWorld() const {
    Mat4 transform = nodeToParent();
    for (const Node* node = _parent; node; node = node->_parent)
        transform = node->nodeToParent().affineTimes(transform);
    return transform;
}

Mat4 Node::worldToNode() const {
    return nodeToWorld().inverse();
}

Rect Node::boxInParent() const {
    return nodeToParent().transformBox({Vec2(), _contentSize});
}

Rect Node::boxInWorld() const {
    return boxInWorld({Vec2(), _contentSize});
}

Rect Node::boxInWorld(const Rect& local) const {
    return nodeToWorld().transformBox(local);
}

// Combines turns alone: scale and skew don't enter, and a flat node counts with its _rotationX.
Quat Node::worldRotation() const {
    Quat turn = getRotationQuat();
    for (const Node* node = _parent; node; node = node->_parent) turn = node->getRotationQuat() * turn;
    return turn;
}

Vec2 Node::toWorld(Vec2 local) const {
    return nodeToWorld().transformPoint(local);
}

// Needs a non-zero scale on the node and its ancestors, since a flattened transform has no
// inverse.
Vec2 Node::toLocal(Vec2 world) const {
    return worldToNode().transformPoint(world);
}

Vec2 Node::toLocal(const Touch* touch) const {
    return toLocal(touch->getLocation());
}

Vec2 Node::anchorInWorld() const {
    return toWorld(getAnchorPointInPoints());
}

}   // namespace engine
