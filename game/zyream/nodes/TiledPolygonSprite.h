#pragma once

#include "engine/sprites/Sprite.h"

#include <string>
#include <vector>

namespace zyream {

// A floor: a shape of triangles, covered with a picture like a room with tiles. The tiles start at the shape's left and
// top edges, and the floor is always opaque.
//
// The shape comes from a file of its own; it and the picture may be set in any order. Without either, or with a file
// that is missing or broken, nothing is drawn. The content size stays the scene's, whatever the picture.
class TiledPolygonSprite : public engine::Sprite {
public:
    void setPbvertsFile(const std::string& file);

    using Sprite::setSpriteFrame;
    void setSpriteFrame(engine::SpriteFrame* frame) override;

    // The shape in the node's points; `uv` counts tiles to the right and down.
    const std::vector<engine::Vertex>& getVertices() const { return _vertices; }

    void draw(engine::Renderer& renderer, const engine::Mat4& transform, uint32_t flags) override;

private:
    void layTiles();
    void placeTile(engine::ProgramState& state) const;

    std::string _file;
    std::vector<engine::Vertex> _vertices;
    std::vector<uint16_t> _indices;
    engine::Rect _box;
    engine::RefPtr<engine::ProgramState> _tiles;   // null until there is a picture
};

}   // namespace zyream
