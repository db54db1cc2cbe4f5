/*
 * Draws a red square from a mesh that has its own vertex buffer and reads single pixels back.
 * `MeshNode` fills the mesh and prepares a draw call once, and its `draw` only hands that call to
 * the renderer, which runs it later.
 */
#include "engine/render/Mesh.h"

#include "engine/nodes/Node.h"
#include "engine/render/Program.h"
#include "engine/render/Renderer.h"
#include "engine/render/Vertex.h"
#include "tests/support/Screen.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A red square between (20, 20) and (60, 60), drawn from its own buffer.
class MeshNode : public Node {
public:
    MeshNode() {
        const Color4 red(255, 0, 0);
        const Vertex corners[] = {
            {{20, 60, 0}, red, {}}, {{20, 20, 0}, red, {}}, {{60, 60, 0}, red, {}}, {{60, 20, 0}, red, {}}};
        // The second attribute starts at byte 12, behind the three floats of the position. The
        // corners go left, left, right, right, so the strip's two triangles share the diagonal
        // from (20, 20) to (60, 60).
        _mesh = Mesh::create(corners, sizeof corners, sizeof(Vertex), {{0, 3, false, 0}, {1, 4, true, 12}});
        _call.set(0, [this] {
            ProgramState::shared(programs().find(Programs::kPlain))->apply(Mat4());
            _mesh->draw(Mesh::Mode::triangleStrip, 0, 4);
        });
    }
    void draw(Renderer& renderer, const Mat4&, uint32_t) override { renderer.add(&_call); }

private:
    RefPtr<Mesh> _mesh;
    DrawCall _call;
};

}   // namespace

TEST(Mesh, drawsFromItsOwnBuffer) {
    Screen screen(100, 100);
    screen.scene->add(createRef<MeshNode>());
    const Image* picture = screen.look();
    const auto redAt = [picture](int x, int y) { return picture->getPixels()[size_t((99 - y) * 100 + x) * 4]; };
    EXPECT_EQ(redAt(40, 40), 255);
    EXPECT_EQ(redAt(22, 58), 255);
    EXPECT_EQ(redAt(10, 40), 0);
    EXPECT_EQ(redAt(40, 70), 0);
}
