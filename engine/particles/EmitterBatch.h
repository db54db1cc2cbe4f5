#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Renderer.h"
#include "engine/textures/Texture.h"

#include <vector>

namespace engine {

class Emitter;

// Several emitters with one texture, drawn by one command. Each one's quads begin at its atlas index.
class EmitterBatch : public Node {
public:
    static EmitterBatch* create(Texture* texture, int capacity);
    bool init(Texture* texture, int capacity);

    Texture* getTexture() const { return _texture; }
    Quad* getQuads() { return _quads.data(); }
    int getCapacity() const { return int(_quads.size()); }
    void disableQuad(int index);   // it shows nothing until it is filled again

    void draw(Renderer& renderer, const Mat4& transform, uint32_t flags) override;

private:
    RefPtr<Texture> _texture;
    std::vector<Quad> _quads;
    DrawQuads _command;
};

}   // namespace engine
