/*
 * Turns lines, dots, segments and polygons into coloured triangles that stay until cleared. Shapes
 * end in addTriangles(), which appends them to the last part or opens a new one when a command
 * would get too many vertices. A part keeps the colours as given beside its vertices. draw() mixes
 * them with the node's colour and opacity when _colorsDirty is set, then adds one command for each
 * part.
 */
#include "engine/render/ShapeNode.h"

#include "engine/math/Polygon.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Indices have 16 bits and end at 65535, so a part must stay below that.
constexpr size_t kMostVertices = 60000;   // in one command

// A ring of quads, half of the width on each side of the edge; corners are pointed up to twice the width.
void drawOutline(const std::vector<Vec2>& points, float width, std::vector<Vec2>& ring,
                 std::vector<uint16_t>& indices) {
    const size_t count = points.size();
    for (size_t i = 0; i < count; ++i) {
        const Vec2 before = (points[i] - points[(i + count - 1) % count]).normalized();
        const Vec2 after = (points[(i + 1) % count] - points[i]).normalized();
        const Vec2 normal(-after.y, after.x);
        const Vec2 miter = Vec2(-before.y - after.y, before.x + after.x).normalized();
        // Lengthens the offset so that the edges keep their width: at a right angle the dot
        // product is 0.707, and a width of 10 gives 5 × 1.414 = 7.07. The floor of 0.25 limits the
        // stretch to 4. Where the outline turns straight back, the normals cancel and the next
        // edge's own is used.
        const float stretch = miter == Vec2() ? 1 : 1 / std::max(std::fabs(miter.dot(normal)), 0.25f);
        const Vec2 side = (miter == Vec2() ? normal : miter) * (width / 2 * stretch);
        ring.push_back(points[i] + side);
        ring.push_back(points[i] - side);
    }
    for (size_t i = 0; i < count; ++i) {
        // The modulo joins the last quad to the first: with 4 points, i = 3 has a = 6 and b = 0.
        const uint16_t a = uint16_t(i * 2), b = uint16_t((i + 1) % count * 2);
        indices.insert(indices.end(), {a, uint16_t(a + 1), b, uint16_t(b + 1), b, uint16_t(a + 1)});
    }
}

}   // namespace

ShapeNode* ShapeNode::create(float lineWidth) {
    return createRef<ShapeNode>(lineWidth);
}

bool ShapeNode::init(float lineWidth) {
    _lineWidth = lineWidth;
    return Node::init();
}

void ShapeNode::line(Vec2 from, Vec2 to, ColorF color) {
    const Vec2 along = (to - from).normalized(), side = Vec2(-along.y, along.x) * (_lineWidth / 2);
    addTriangles({from + side, from - side, to + side, to - side}, {0, 1, 2, 3, 2, 1}, color);
}

void ShapeNode::segment(Vec2 from, Vec2 to, float radius, ColorF color) {
    // A radius of 10 gives 20 steps, 42 outline points and 40 triangles. The outline is convex, so
    // a fan from its first point fills it.
    const int steps = std::clamp(int(radius * 2), 6, 32);   // of each half circle
    const float start = (to - from).angle() - kPi / 2;
    std::vector<Vec2> outline;
    for (int i = 0; i <= steps; ++i) outline.push_back(to + Vec2(radius, 0).rotated(start + kPi * i / steps));
    for (int i = 0; i <= steps; ++i) outline.push_back(from + Vec2(radius, 0).rotated(start + kPi + kPi * i / steps));
    std::vector<uint16_t> fan;
    for (uint16_t i = 2; i < outline.size(); ++i) fan.insert(fan.end(), {0, uint16_t(i - 1), i});
    addTriangles(outline, fan, color);
}

void ShapeNode::dot(Vec2 center, float radius, ColorF color) {
    segment(center, center, radius, color);
}

void ShapeNode::triangle(Vec2 a, Vec2 b, Vec2 c, ColorF color) {
    addTriangles({a, b, c}, {0, 1, 2}, color);
}

void ShapeNode::polygon(const std::vector<Vec2>& points, ColorF fill, float borderWidth, ColorF border) {
    // The border takes two vertices for each point, so half the limit still fits one part.
    if (points.size() < 2 || points.size() > kMostVertices / 2) return;
    if (fill.a > 0) addTriangles(points, cutIntoTriangles(points), fill);
    if (borderWidth <= 0 || border.a <= 0) return;
    std::vector<Vec2> ring;
    std::vector<uint16_t> indices;
    drawOutline(points, borderWidth, ring, indices);
    addTriangles(ring, indices, border);
}

void ShapeNode::rectangle(Vec2 corner, Vec2 opposite, ColorF color) {
    polygon({corner, {opposite.x, corner.y}, opposite, {corner.x, opposite.y}}, {0, 0, 0, 0}, _lineWidth, color);
}

void ShapeNode::solidRectangle(Vec2 corner, Vec2 opposite, ColorF color) {
    // Opposite corners may come in any order, as the renderer doesn't cull back faces.
    addTriangles({corner, {opposite.x, corner.y}, opposite, {corner.x, opposite.y}}, {0, 1, 2, 0, 2, 3}, color);
}

void ShapeNode::clearShapes() {
    _parts.clear();
}

void ShapeNode::addTriangles(const std::vector<Vec2>& points, const std::vector<uint16_t>& indices, ColorF color) {
    if (_parts.empty() || _parts.back().vertices.size() + points.size() > kMostVertices) _parts.emplace_back();
    Part& part = _parts.back();
    const size_t first = part.vertices.size();
    for (const Vec2 point : points) part.vertices.push_back({Vec3(point), {}, {}});
    part.colors.resize(part.vertices.size(), color.toBytes());
    // With 4 vertices in the part already, index 2 becomes 6.
    for (const uint16_t index : indices) part.indices.push_back(uint16_t(first + index));
    _colorsDirty = true;
}

void ShapeNode::onLookChanged() {
    _colorsDirty = true;
}

void ShapeNode::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (_colorsDirty) {
        _colorsDirty = false;
        const Color3 tint = getDisplayedColor();
        for (Part& part : _parts) {
            for (size_t i = 0; i < part.vertices.size(); ++i) {
                // Starts from the colour as given, so repeated changes don't add up: 200 under a
                // tint of 128 becomes 25600 / 255 = 100. The result also depends on _blend, so it
                // holds only for the blend function of this pass.
                const Color4 own = part.colors[i];
                const Color4 color(uint8_t(own.r * tint.r / 255), uint8_t(own.g * tint.g / 255),
                                   uint8_t(own.b * tint.b / 255), uint8_t(own.a * getDisplayedOpacity() / 255));
                part.vertices[i].color = _blend == BlendFunc::premultiplied() ? premultiplied(color) : color;
            }
        }
    }
    for (const Part& part : _parts) {
        DrawTriangles command;
        command.set(getGlobalZ(), nullptr, getProgramState(), _blend,
                    {part.vertices.data(), part.indices.data(), int(part.vertices.size()), int(part.indices.size())},
                    transform, flags);
        renderer.add(&command);
    }
}

}   // namespace engine
