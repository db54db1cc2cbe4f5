/*
 * Records where the node has been and draws a fading ribbon through those places. update ages the
 * points, drops the dead ones and adds the current position once it is far enough from the last;
 * draw puts two vertices at each point and at the node itself. Places are in the parent's
 * coordinates.
 */
#include "engine/sprites/Streak.h"

#include "engine/textures/Textures.h"

#include <algorithm>

namespace engine {

Streak* Streak::create(float fadeSeconds, float minimumSegment, float width, Color3 color, const std::string& file) {
    return create(fadeSeconds, minimumSegment, width, color, textures().addImage(file));
}

Streak* Streak::create(float fadeSeconds, float minimumSegment, float width, Color3 color, Texture* texture) {
    return createRef<Streak>(fadeSeconds, minimumSegment, width, color, texture);
}

bool Streak::init(float fadeSeconds, float minimumSegment, float width, Color3 color, Texture* texture) {
    if (!Node::init()) return false;
    _fade = fadeSeconds;
    _minimum = minimumSegment;
    _width = width;
    _texture = texture;
    setColor(color);
    return true;
}

void Streak::restart() {
    // The next setPosition or update starts anew, so a call before a jump keeps the ribbon from
    // spanning it.
    _points.clear();
}

void Streak::setPosition(Vec2 position) {
    Node::setPosition(position);
    if (_points.empty()) _points.push_back({position, 1});
}

void Streak::onEnter() {
    Node::onEnter();
    updateEachFrame();
}

void Streak::update(float seconds) {
    const Vec2 head = getPosition();
    // With a fade of 0.5 s, a frame of 0.1 s takes 0.2 off each life. A fade of zero takes
    // everything at once, without dividing by it.
    for (Point& point : _points) point.life -= _fade > 0 ? seconds / _fade : 1;
    // Oldest first, so the ones that are gone stand together.
    const auto alive = std::find_if(_points.begin(), _points.end(), [](const Point& point) { return point.life > 0; });
    _points.erase(_points.begin(), alive);
    // The floor of 0.1 keeps a node at rest from piling up points when the minimum is zero.
    if (_points.empty() || _points.back().place.distance(head) >= std::max(_minimum, 0.1f))
        _points.push_back({head, 1});
}

void Streak::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!_texture || _points.empty()) return;
    _vertices.clear();
    _indices.clear();
    const int count = int(_points.size()) + 1;   // the last is where the node is now
    const auto at = [&](int i) { return i + 1 < count ? _points[i].place : getPosition(); };
    Vec2 side;
    for (int i = 0; i < count; ++i) {
        const Vec2 along = (at(std::min(i + 1, count - 1)) - at(std::max(i - 1, 0))).normalized();
        // Neighbours at (0, 0) and (10, 0) with width 4 give a side of (0, 2). Without a direction
        // the previous side stays.
        if (along != Vec2()) side = Vec2(-along.y, along.x) * (_width / 2);
        // There is at least one point, so count - 1 isn't zero. With 5 places the oldest gets 1,
        // the next 0.75, and the node 0.
        const float life = i + 1 < count ? _points[i].life : 1, place = 1 - float(i) / (count - 1);
        Color4 color(getDisplayedColor(), uint8_t(getDisplayedOpacity() * life));
        if (_blend.src == BlendFunc::premultiplied().src) color = premultiplied(color);
        _vertices.push_back({Vec3(at(i) + side), color, {0, place}});
        _vertices.push_back({Vec3(at(i) - side), color, {1, place}});
    }
    // For i = 2 the triangles are 0, 1, 2 and 3, 2, 1, which fill the stretch between two pairs.
    for (uint16_t i = 2; i + 1u < _vertices.size(); i += 2)
        _indices.insert(_indices.end(), {uint16_t(i - 2), uint16_t(i - 1), i, uint16_t(i + 1), i, uint16_t(i - 1)});

    // The ribbon lies where the node was, so it counts in the parent's points.
    DrawTriangles command;
    command.set(getGlobalZ(), _texture, getProgramState(), _blend,
                {_vertices.data(), _indices.data(), int(_vertices.size()), int(_indices.size())},
                transform.affineTimes(parentToNode()), flags);
    renderer.add(&command);
}

}   // namespace engine
