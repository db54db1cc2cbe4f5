/*
 * Declares a node that keeps a trail of its own positions and turns it into triangles when drawn.
 * Points come from setPosition and update, the look from texture, colour and blend function.
 */
#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Holders.h"

#include <string>
#include <vector>

namespace engine {

// A ribbon that follows its own position and fades.
class Streak : public Node, public TextureHolder {
public:
    static Streak* create(float fadeSeconds, float minimumSegment, float width, Color3 color, const std::string& file);
    static Streak* create(float fadeSeconds, float minimumSegment, float width, Color3 color, Texture* texture);
    bool init(float fadeSeconds, float minimumSegment, float width, Color3 color, Texture* texture);

    void restart();   // forgets the ribbon
    // Also starts an empty ribbon here. The using line keeps Node's other overloads, which this
    // one would hide.
    void setPosition(Vec2 position) override;
    using Node::setPosition;
    void onEnter() override;
    void update(float seconds) override;

    Texture* getTexture() const override { return _texture; }
    void setTexture(Texture* texture) override { _texture = texture; }
    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override { _blend = blend; }
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

private:
    struct Point {
        Vec2 place;
        float life;   // 1 to 0
    };
    // Oldest first; update relies on it to erase the dead from the front.
    std::vector<Point> _points;
    float _fade = 0, _minimum = 0, _width = 0;
    RefPtr<Texture> _texture;
    BlendFunc _blend = BlendFunc::straight();
    // Refilled by draw; as members they outlive the command that points to them.
    std::vector<Vertex> _vertices;
    std::vector<uint16_t> _indices;
};

}   // namespace engine
