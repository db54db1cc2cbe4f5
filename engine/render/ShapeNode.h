#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Holders.h"

#include <vector>

namespace engine {

// Lines and filled shapes, drawn by code. Each call adds to the picture until `clearShapes`. Obeys opacity and fades as
// a whole.
class ShapeNode : public Node, public BlendHolder {
public:
    static ShapeNode* create(float lineWidth = 1);
    bool init(float lineWidth);

    void line(Vec2 from, Vec2 to, ColorF color);
    void segment(Vec2 from, Vec2 to, float radius, ColorF color);   // with round ends
    void dot(Vec2 center, float radius, ColorF color);
    void triangle(Vec2 a, Vec2 b, Vec2 c, ColorF color);
    void polygon(const std::vector<Vec2>& points, ColorF fill, float borderWidth = 0, ColorF border = {0, 0, 0, 0});
    void solidPolygon(const std::vector<Vec2>& points, ColorF color) { polygon(points, color); }
    void rectangle(Vec2 corner, Vec2 opposite, ColorF color);   // its outline
    void solidRectangle(Vec2 corner, Vec2 opposite, ColorF color);
    void clearShapes();

    float getLineWidth() const { return _lineWidth; }
    void setLineWidth(float width) { _lineWidth = width; }
    BlendFunc getBlendFunc() const override { return _blend; }
    void setBlendFunc(BlendFunc blend) override {
        _blend = blend;
        _colorsDirty = true;
    }
    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

protected:
    void onLookChanged() override;

private:
    float _lineWidth = 1;
    BlendFunc _blend = BlendFunc::straight();
    // What one command can hold.
    struct Part {
        std::vector<Vertex> vertices;
        std::vector<Color4> colors;   // as asked for, before opacity
        std::vector<uint16_t> indices;
    };
    // Adds triangles by their corners, three indices each.
    void addTriangles(const std::vector<Vec2>& points, const std::vector<uint16_t>& indices, ColorF color);

    std::vector<Part> _parts;
    bool _colorsDirty = false;
};

}   // namespace engine
