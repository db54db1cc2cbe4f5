#pragma once

#include "engine/base/Containers.h"
#include "engine/math/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Texture;

// A pair of shaders. Attributes: 0 "a_position", 1 "a_color", 2 "a_texCoord". Uniforms that the renderer sets when a
// program has them: "u_projection" (projection × camera), "u_node" (node to world), "u_texture" (unit 0). Varyings of
// the built-in vertex shader: "v_fragmentColor", "v_uv0".
//
// One that doesn't build logs the compiler's words, can be kept, and draws like the plain one.
class Program : public Ref {
public:
    // An empty vertex text takes the built-in one for vertices that are in the world already.
    static Program* fromText(const std::string& vertex, const std::string& fragment);
    ~Program() override;

    bool isBuilt() const { return _built; }
    uint32_t getName() const { return _name; }
    int uniform(std::string_view name) const;   // GL's location, -1 when absent
    int attribute(std::string_view name) const;
    const std::string& getVertexText() const { return _vertexText; }
    const std::string& getFragmentText() const { return _fragmentText; }

private:
    friend class Renderer;
    uint32_t _name = 0;
    bool _built = false;
    std::string _vertexText, _fragmentText;
    mutable std::vector<std::pair<std::string, int>> _uniforms;
};

// The programs by key.
class Programs {
public:
    // Built in.
    static constexpr const char* kColorNoMatrix = "ShaderPositionTextureColor_noMVP";   // vertices in the world
    static constexpr const char* kColor = "ShaderPositionTextureColor";                 // with the node's transform
    static constexpr const char* kTexture = "ShaderPositionTexture";
    static constexpr const char* kPlain = "ShaderPositionColor";   // no texture, vertices in the world

    Programs();
    ~Programs();

    Program* find(std::string_view key) const;
    void put(const std::string& key, Program* program);
    Program* build(const std::string& vertex, const std::string& fragment) {
        return Program::fromText(vertex, fragment);
    }
    Program* buildFromFiles(const std::string& vertexFile, const std::string& fragmentFile);   // null when missing

private:
    RefMap<std::string, Program> _programs;
};

Programs& programs();

// A program with the values of its uniforms. They are read when the command runs, so the last ones set count for all
// users of a shared state.
class ProgramState : public Ref {
public:
    static ProgramState* create(Program* program);
    static ProgramState* shared(Program* program);   // one for each program

    Program* getProgram() const { return _program; }

    void setFloat(std::string_view name, float value);
    void setInt(std::string_view name, int value);
    void setVec2(std::string_view name, Vec2 value);
    void setVec3(std::string_view name, Vec3 value);
    void setVec4(std::string_view name, Vec4 value);
    void setMatrix(std::string_view name, const Mat4& value);
    void setTexture(std::string_view name, Texture* texture);   // takes the next free unit

    // For draw calls: uses the program, sets its uniforms and "u_node".
    void apply(const Mat4& nodeToWorld);

    // Rises with every change, so that the renderer knows what it can draw together.
    uint32_t getVersion() const { return _version; }

private:
    struct Uniform;
    Uniform& value(std::string_view name);

    RefPtr<Program> _program;
    std::vector<std::shared_ptr<Uniform>> _uniforms;
    uint32_t _version = 0;
};

}   // namespace engine
