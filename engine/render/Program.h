#pragma once

#include "engine/base/Containers.h"
#include "engine/math/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class ProgramState;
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

    // For the renderer: uses the program and sets what every program may ask for.
    void use(const Mat4& nodeToWorld) const;

private:
    uint32_t _name = 0;
    bool _built = false;
    int _projection = -1, _node = -1, _texture = -1;   // where GL keeps the renderer's uniforms
    std::string _vertexText, _fragmentText;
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

    Program* find(std::string_view key);   // null when unknown
    void put(const std::string& key, Program* program);
    Program* build(const std::string& vertex, const std::string& fragment) {
        return Program::fromText(vertex, fragment);
    }
    Program* buildFromFiles(const std::string& vertexFile, const std::string& fragmentFile);   // null when missing

private:
    friend class ProgramState;
    RefMap<std::string, Program> _programs;   // the built-in ones from their first use on
    RefMap<const Program*, ProgramState> _shared;
};

Programs& programs();

// A program with the values of its uniforms. They are read when the command runs, so the last ones set count for all
// users of a shared state.
class ProgramState : public Ref {
public:
    static ProgramState* create(Program* program);
    static ProgramState* shared(Program* program);   // one for each program

    ProgramState* clone() const;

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

    // The same program with the same values: both may be drawn in one call.
    bool drawsLike(const ProgramState& other) const;

    ~ProgramState() override;

private:
    struct Uniform;
    explicit ProgramState(Program* program);
    void setFloats(std::string_view name, int count, const float* values);
    Uniform& value(std::string_view name);

    RefPtr<Program> _program;
    std::vector<Uniform> _uniforms;
};

}   // namespace engine
