/*
 * Compiles shader texts into GL programs, keeps them by key, and stores uniform values that are
 * sent when something is drawn. Programs::find builds the built-in ones on first demand. A
 * ProgramState refers to one program and remembers values by name; apply makes the program current
 * and then sends them. Without graphics, programs carry only their texts, and apply does nothing.
 */
#include "engine/render/Program.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"
#include "engine/render/Surface.h"
#include "engine/textures/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>

namespace engine {

namespace {

// For vertices that are in the world already, as DrawList leaves them: only the projection is
// applied.
constexpr const char* kWorldVertex = R"(attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_projection;
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
void main() {
    gl_Position = u_projection * a_position;
    v_fragmentColor = a_color;
    v_uv0 = a_texCoord;
}
)";

// For vertices in a node's own space, which u_node moves into the world first.
constexpr const char* kNodeVertex = R"(attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_projection;
uniform mat4 u_node;
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
void main() {
    gl_Position = u_projection * u_node * a_position;
    v_fragmentColor = a_color;
    v_uv0 = a_texCoord;
}
)";

constexpr const char* kColoredTexture = R"(varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
void main() {
    gl_FragColor = v_fragmentColor * texture2D(u_texture, v_uv0);
}
)";

// Leaves the vertex colour unread, so tinting and fading by it have no effect.
constexpr const char* kPureTexture = R"(varying vec2 v_uv0;
uniform sampler2D u_texture;
void main() {
    gl_FragColor = texture2D(u_texture, v_uv0);
}
)";

constexpr const char* kPureColor = R"(varying vec4 v_fragmentColor;
void main() {
    gl_FragColor = v_fragmentColor;
}
)";

struct BuiltIn {
    std::string_view key;
    const char *vertex, *fragment;
};
// The first two differ only in who moves the vertices into the world: the caller or the shader.
constexpr BuiltIn kBuiltIn[] = {
    {Programs::kColorNoMatrix, kWorldVertex, kColoredTexture},
    {Programs::kColor, kNodeVertex, kColoredTexture},
    {Programs::kTexture, kNodeVertex, kPureTexture},
    {Programs::kPlain, kWorldVertex, kPureColor},
};

// Shaders and programs have the same pair of GL functions under different names, so both are
// passed in.
template <class Length, class Read> std::string compilerWords(GLuint name, Length length, Read read) {
    GLint size = 0;
    length(name, GL_INFO_LOG_LENGTH, &size);
    // The size counts the closing zero and is 0 when there is no message; one character at least
    // keeps the buffer from being empty.
    std::string words(size_t(std::max(size, 1)), '\0');
    read(name, size, nullptr, words.data());
    while (!words.empty() && (words.back() == '\0' || words.back() == '\n')) words.pop_back();
    return words;
}

// 0, with a line in the log, when the compiler refuses.
GLuint compile(GLenum kind, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    // The language wants a precision; texts that were written for bigger machines name none.
    const bool bare = kind == GL_FRAGMENT_SHADER && text.find("precision ") == std::string::npos &&
                      text.find("#version") == std::string::npos && text.find("#extension") == std::string::npos;
    // #version and #extension have to come before other code, so a text with either gets nothing
    // put in front. Vertex shaders have a default precision for floats and need none.
    const char* parts[] = {bare ? "precision mediump float;\n#line 1\n" : "", text.c_str()};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    log("A shader doesn't compile: %s", compilerWords(shader, glGetShaderiv, glGetShaderInfoLog).c_str());
    glDeleteShader(shader);
    return 0;
}

GLuint link(const std::string& vertexText, const std::string& fragmentText) {
    const GLuint vertex = compile(GL_VERTEX_SHADER, vertexText);
    // Skipped if the vertex shader failed, so one broken shader gives one message.
    const GLuint fragment = vertex ? compile(GL_FRAGMENT_SHADER, fragmentText) : 0;
    GLuint program = 0;
    if (fragment) {
        program = glCreateProgram();
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        int place = 0;
        // Fixes position, colour and texture coordinate at 0, 1 and 2, the numbers Mesh layouts
        // count on. It must come before linking, as later bindings wait for the next link. Names
        // that a shader lacks do no harm.
        for (const char* name : {"a_position", "a_color", "a_texCoord"}) glBindAttribLocation(program, place++, name);
        glLinkProgram(program);
        GLint good = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &good);
        if (!good) {
            log("A program doesn't link: %s", compilerWords(program, glGetProgramiv, glGetProgramInfoLog).c_str());
            glDeleteProgram(program);
            program = 0;
        }
    }
    // GL only marks an attached shader here and frees it together with the program.
    if (vertex) glDeleteShader(vertex);
    if (fragment) glDeleteShader(fragment);
    return program;
}

}   // namespace

// --- Program ---

Program* Program::fromText(const std::string& vertex, const std::string& fragment) {
    auto* program = new Program;
    program->autorelease();
    // The text is kept even without graphics, so getFragmentText can still serve a material.
    program->_vertexText = vertex.empty() ? kWorldVertex : vertex;
    program->_fragmentText = fragment;
    if (!Surface::current()) return program;

    program->_name = link(program->_vertexText, fragment);
    program->_built = program->_name != 0;
    // A broken shader falls back to the built-in pair, so there is still something to draw with;
    // _built stays false to tell the difference. The locations below are asked of whichever
    // program was linked.
    if (!program->_built) program->_name = link(kWorldVertex, kColoredTexture);
    program->_projection = program->uniform("u_projection");
    program->_node = program->uniform("u_node");
    program->_texture = program->uniform("u_texture");
    return program;
}

Program::~Program() {
    if (_name && Surface::current()) glDeleteProgram(_name);
}

int Program::uniform(std::string_view name) const {
    // GL wants text that ends in a zero, which a string_view doesn't promise. The answer is -1
    // both without a program and for a name the shader doesn't use.
    return _name ? glGetUniformLocation(_name, std::string(name).c_str()) : -1;
}

int Program::attribute(std::string_view name) const {
    return _name ? glGetAttribLocation(_name, std::string(name).c_str()) : -1;
}

// Sends the projection anew at each use, since it may have changed since the last one. Uniforms
// the shader doesn't have stay at -1 and are skipped.
void Program::use(const Mat4& nodeToWorld) const {
    glUseProgram(_name);
    if (_projection >= 0) glUniformMatrix4fv(_projection, 1, GL_FALSE, renderer().getProjection().m);
    if (_node >= 0) glUniformMatrix4fv(_node, 1, GL_FALSE, nodeToWorld.m);
    // The sampler reads unit 0; binding the picture there is left to the caller.
    if (_texture >= 0) glUniform1i(_texture, 0);
}

// --- Programs ---

Programs::Programs() = default;
Programs::~Programs() = default;

Program* Programs::find(std::string_view key) {
    // Asked before the table, so a program put under a built-in key wins over the built-in one.
    if (Program* program = _programs.find(key)) return program;
    const auto builtIn = std::find_if(std::begin(kBuiltIn), std::end(kBuiltIn), [&](auto& b) { return b.key == key; });
    if (builtIn == std::end(kBuiltIn)) return nullptr;
    Program* program = Program::fromText(builtIn->vertex, builtIn->fragment);
    _programs.set(std::string(key), program);
    return program;
}

void Programs::put(const std::string& key, Program* program) {
    if (program) {
        _programs.set(key, program);
    } else {
        // For a built-in key this brings the original back: the next find builds it again.
        _programs.erase(key);
    }
}

Program* Programs::buildFromFiles(const std::string& vertexFile, const std::string& fragmentFile) {
    for (const std::string& file : {vertexFile, fragmentFile}) {
        // An empty name is let through, as it asks for the default and not for a file.
        if (file.empty() || files().exists(file)) continue;
        log("No shader file \"%s\"", file.c_str());
        return nullptr;
    }
    return build(vertexFile.empty() ? "" : files().text(vertexFile), files().text(fragmentFile));
}

Programs& programs() {
    return *services()->programs;
}

// --- ProgramState ---

struct ProgramState::Uniform {
    enum class Kind { floats, integer, texture };

    std::string name;
    // Stays -1 if the program has no such uniform; the value is still remembered, and apply skips
    // it.
    int location = -1;
    Kind kind = Kind::floats;
    int count = 0;   // of floats; 16 is a matrix
    float floats[16] = {};
    int integer = 0;
    RefPtr<Texture> texture;

    bool operator==(const Uniform& o) const {
        // All 16 floats are compared bit by bit, also those beyond count, so 0.0 and -0.0 differ.
        // The name needn't be compared, as the location stands for it within one program.
        return location == o.location && kind == o.kind && count == o.count && integer == o.integer &&
               texture.get() == o.texture.get() && std::memcmp(floats, o.floats, sizeof floats) == 0;
    }
};

ProgramState::ProgramState(Program* program) : _program(program) {}
ProgramState::~ProgramState() = default;

ProgramState* ProgramState::create(Program* program) {
    // A null program gives a null state, so callers can pass on a failed lookup unchecked.
    if (!program) return nullptr;
    auto* state = new ProgramState(program);
    state->autorelease();
    return state;
}

ProgramState* ProgramState::shared(Program* program) {
    if (!program) return nullptr;
    auto& all = programs()._shared;
    // There is one shared state for each program, so a value set on it shows for everybody who
    // uses it; clone it first to change it alone.
    if (ProgramState* state = all.find(program)) return state;
    ProgramState* state = create(program);
    all.set(program, state);
    return state;
}

ProgramState* ProgramState::clone() const {
    ProgramState* state = create(_program);
    // The locations can be copied along because both states use the same program.
    state->_uniforms = _uniforms;
    return state;
}

// Finds the entry or adds one, asking GL for the location only the first time. The reference holds
// until the next new name, which may move the vector.
ProgramState::Uniform& ProgramState::value(std::string_view name) {
    for (Uniform& uniform : _uniforms)
        if (uniform.name == name) return uniform;
    Uniform& uniform = _uniforms.emplace_back();
    uniform.name = name;
    uniform.location = _program->uniform(name);
    return uniform;
}

void ProgramState::setFloats(std::string_view name, int count, const float* values) {
    Uniform& uniform = value(name);
    uniform.kind = Uniform::Kind::floats;
    // The count later picks the GL call in apply. It must not exceed 16, the room in floats.
    uniform.count = count;
    std::copy_n(values, count, uniform.floats);
}

void ProgramState::setFloat(std::string_view name, float value) {
    setFloats(name, 1, &value);
}

void ProgramState::setInt(std::string_view name, int number) {
    Uniform& uniform = value(name);
    uniform.kind = Uniform::Kind::integer;
    uniform.integer = number;
}

void ProgramState::setVec2(std::string_view name, Vec2 value) {
    // Takes x and y as two floats in a row, as the vectors of three and four do below.
    setFloats(name, 2, &value.x);
}

void ProgramState::setVec3(std::string_view name, Vec3 value) {
    setFloats(name, 3, &value.x);
}

void ProgramState::setVec4(std::string_view name, Vec4 value) {
    setFloats(name, 4, &value.x);
}

void ProgramState::setMatrix(std::string_view name, const Mat4& value) {
    setFloats(name, 16, value.m);
}

void ProgramState::setTexture(std::string_view name, Texture* texture) {
    Uniform& uniform = value(name);
    uniform.kind = Uniform::Kind::texture;
    // Held by a RefPtr, so the texture lives at least as long as the state refers to it.
    uniform.texture = texture;
}

void ProgramState::apply(const Mat4& nodeToWorld) {
    if (!Surface::current()) return;
    // Has to come first, because glUniform calls write into the program in use.
    _program->use(nodeToWorld);
    int unit = 1;   // 0 is the picture's own
    for (const Uniform& uniform : _uniforms) {
        if (uniform.location < 0) continue;
        const float* floats = uniform.floats;
        switch (uniform.kind) {
        case Uniform::Kind::integer: glUniform1i(uniform.location, uniform.integer); break;
        case Uniform::Kind::texture:
            gl::bindTexture(unit, uniform.texture);
            // Only textures the shader really has take up a unit: two of them get 1 and 2, and an
            // unknown one between them leaves no gap.
            glUniform1i(uniform.location, unit++);
            break;
        case Uniform::Kind::floats:
            switch (uniform.count) {
            case 1: glUniform1f(uniform.location, floats[0]); break;
            case 2: glUniform2fv(uniform.location, 1, floats); break;
            case 3: glUniform3fv(uniform.location, 1, floats); break;
            case 4: glUniform4fv(uniform.location, 1, floats); break;
            // Meant for 16 floats, the count that setMatrix passes.
            default: glUniformMatrix4fv(uniform.location, 1, GL_FALSE, floats); break;
            }
        }
    }
}

bool ProgramState::drawsLike(const ProgramState& other) const {
    // The values are compared in the order they were first set. Two states with the same values,
    // one set as a, b and the other as b, a, count as different.
    return this == &other || (_program == other._program && _uniforms == other._uniforms);
}

}   // namespace engine
