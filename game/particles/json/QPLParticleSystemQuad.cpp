/*
 * Turns the particles that the base class moves into textured quads and chooses the shader that
 * draws them. Frames are gathered in `_frames`, whose number goes to the base class through
 * `_frameCount`; each particle's frame index then points back into that list when the quads are
 * filled. The shader is set up while the room for the particles is made, so the shader settings
 * have to be known by then. Particles with a relief also get a lamp, whose values are sent by a
 * draw call of its own just before the particles.
 */
#include "game/particles/json/QPLParticleSystemQuad.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/render/Program.h"
#include "engine/textures/Textures.h"
#include "game/particles/json/TextureSheetAnimationModule.h"

using namespace engine;

namespace {

// The place of the normal-mapped shader in `kShaders`, the one type that gets a lamp; the two have
// to change together.
constexpr int kRelief = 3;
// By shader type; the first one is the engine's own.
constexpr const char* kShaders[] = {nullptr, "shaders/fx_alpha.fsh", "shaders/fx_distort_additive.fsh",
                                    "shaders/efx_normalMapped.fsh"};
constexpr Vec4 kDiffuse{1, 1, 1, 1}, kAmbient{0.5f, 0.5f, 0.5f, 1};   // of the particles

// Null for the engine's own, also in place of a file that is missing.
Program* findProgram(int shaderType) {
    // Type 0 and all numbers outside the table end here, so `file` below is never null.
    if (shaderType < 1 || shaderType >= int(std::size(kShaders))) return nullptr;
    const char* file = kShaders[shaderType];
    if (Program* known = programs().find(file)) return known;
    Program* program = programs().buildFromFiles("", file);
    // Kept under its file name, so later systems share one program. A failed build isn't kept and
    // is tried again the next time.
    if (program) programs().put(file, program);
    return program;
}

Vec4 toVec(ColorF c) {
    return {c.r, c.g, c.b, c.a};
}

}   // namespace

QPLParticleSystemQuad* QPLParticleSystemQuad::createWithJsonFile(const std::string& file) {
    // The init method belongs to the base class, but its virtual calls reach the overrides here,
    // so the shader is set up on the way.
    auto* system = make<QPLParticleSystemQuad>(&QPLParticleSystem::initWithJsonFile, file);
    if (system) system->_file = file;
    return system;
}

QPLParticleSystemQuad* QPLParticleSystemQuad::createWithJsonString(const std::string& text) {
    return make<QPLParticleSystemQuad>(&QPLParticleSystem::initWithJsonString, text);
}

QPLParticleSystemQuad* QPLParticleSystemQuad::create() {
    return createRef<QPLParticleSystemQuad>();
}

QPLParticleSystemQuad* QPLParticleSystemQuad::create(const std::string& plist) {
    return createRef<QPLParticleSystemQuad>(plist);
}

QPLParticleSystemQuad* QPLParticleSystemQuad::create(const Dict& dictionary) {
    return createRef<QPLParticleSystemQuad>(dictionary);
}

QPLParticleSystemQuad* QPLParticleSystemQuad::createWithTotalParticles(int count) {
    return createRef<QPLParticleSystemQuad>(count);
}

bool QPLParticleSystemQuad::initWithTotalParticles(int count) {
    if (!QPLParticleSystem::initWithTotalParticles(count)) return false;
    // Without a JSON file `_shaderType` is still 0 here, which gives the engine's own shader.
    UpdateGLProgramState();
    return true;
}

std::string QPLParticleSystemQuad::getDescription() const {
    return "<QPLParticleSystemQuad | Tag = " + std::to_string(getTag()) +
           ", Total Particles = " + std::to_string(getTotalParticles()) + ">";
}

void QPLParticleSystemQuad::setCbOnExit(std::function<void(const std::string&, QPLParticleSystem*)> f) {
    // An empty function must stay empty: wrapped in the lambda below it would look like a real one
    // and throw when called.
    if (!f) {
        Emitter::setCbOnExit({});
        return;
    }
    Emitter::setCbOnExit([f = std::move(f)](const std::string& file, Emitter* emitter) {
        // The cast holds because the lambda is only ever set on an object of this class.
        auto* system = static_cast<QPLParticleSystemQuad*>(emitter);
        system->_particleCount = 0;   // whoever takes it back gets it empty
        f(file, system);
    });
}

void QPLParticleSystemQuad::addSpriteFrame(const std::string& name) {
    if (name.empty()) return;
    SpriteFrame* frame = spriteFrames().findOrLoad(name);
    // Only logs; the null frame is still passed on, which adds nothing.
    if (!frame) log("No picture \"%s\" for particles", name.c_str());
    addSpriteFrame(frame);
}

void QPLParticleSystemQuad::setTextureWithRect(Texture* texture, const Rect& rect, bool turned, Vec2 offset,
                                               Size untrimmed) {
    // Only the first texture is taken. A later frame brings just its rectangle, which is then read
    // on that first texture, even if it came with another.
    if (!_texture) Emitter::setTexture(texture);
    initTexCoordsWithRect(rect, turned, offset, untrimmed);
}

void QPLParticleSystemQuad::initTexCoordsWithRect(const Rect& rect, bool turned, Vec2 offset, Size untrimmed) {
    _frames.emplace_back(_texture, rect, turned, offset, untrimmed);
    // The base class draws and steps frame indices below this number, so it must follow the list
    // at once; an index beyond the list would read past its end.
    _frameCount = int(_frames.size());
}

void QPLParticleSystemQuad::updateTexCoords() {
    if (_texture) setTexture(_texture);
}

// The picture from an editor's path wins. Only without one is the name looked up among the sprite
// frames.
void QPLParticleSystemQuad::autoUpdateTexture() {
    if (_mainTextureName.empty()) return;
    Texture* texture = s_mainTexturePathInEditor.empty() ? nullptr : textures().addImage(s_mainTexturePathInEditor);
    if (texture)
        setTexture(texture);
    else
        addSpriteFrame(spriteFrames().find(_mainTextureName));
}

void QPLParticleSystemQuad::SetAlphaTexture(Texture* texture) {
    ProgramState* state = getProgramState();
    // A picture alone isn't enough: the description must name an alpha texture, and there must be
    // a shader state to take it.
    if (_alphaTextureName.empty() || !texture || !state) return;
    constexpr uint32_t kLinear = 0x2601, kRepeat = 0x2901;
    // Set on the texture itself, not on this system's state, so it goes for whoever else draws
    // with that texture. A relief keeps the sampling it has.
    if (_shaderType != kRelief) texture->setSampling(kLinear, kLinear, kRepeat, kRepeat);
    state->setTexture("alphaTexture", texture);
}

void QPLParticleSystemQuad::UpdateGLProgramState() {
    Program* program = findProgram(_shaderType);
    // The new state has to be in place first, since `SetAlphaTexture` and `SetColorPower` below
    // write into whatever `getProgramState` returns.
    setProgramState(program ? ProgramState::create(program) : nullptr);
    if (!program) return;

    if (!s_secondTexturePathInEditor.empty()) SetAlphaTexture(textures().addImage(s_secondTexturePathInEditor));
    SetColorPower(_colorPower);
    if (_shaderType != kRelief) return;
    _light = ClightSprite::create();
    if (files().exists("unknown.png")) _light->setTexture("unknown.png");
    _light->setPosition(-1000, -1000);
    // Only stored here. It runs when the renderer reaches `_lighting`, so the shader gets the
    // values of that moment.
    _lighting.set(0, [this] { onPassUnifoAndBindTex(); });
}

void QPLParticleSystemQuad::onPassUnifoAndBindTex() {
    ProgramState* state = getProgramState();
    if (!state || !_light) return;
    state->setVec4("u_diffuseM", kDiffuse);
    state->setVec4("u_ambientM", kAmbient);
    state->setVec4("u_diffuseL", toVec(_light->diffuse));
    state->setVec4("u_ambientL", toVec(_light->ambient));

    // The size of one tile if the pictures are an animation sheet, otherwise that of the whole
    // texture in pixels, and 0 without either.
    Vec2 size;
    if (const auto* sheet = static_cast<TextureSheetAnimationModule*>(getModule(kTextureSheetAnimationModule)))
        size = sheet->getTileSize().toVec();
    else if (_texture)
        size = Vec2(float(_texture->getPixelsWide()), float(_texture->getPixelsHigh()));
    state->setVec2("u_contentSize", size);

    // The lamp's position is given in the parent's coordinates, while the shader wants it in those
    // of this node.
    const Vec2 light = parentToNode().transformPoint(_light->getPosition());
    state->setVec4("u_lightPosInLocalSpace", {light.x, light.y, _light->height, 1});
    state->setFloat("color_power", _colorPower);
}

void QPLParticleSystemQuad::updateParticleQuads() {
    if (_frames.empty()) return;
    // Hands over bare pointers into the arrays, one entry per particle, except for the frames,
    // which are looked up by each particle's index. None of these vectors may grow while the quads
    // are filled.
    fillQuads({_more.width.data(), _more.height.data(), _frames.data(), _more.frame.data(), _more.z.data()});
}

void QPLParticleSystemQuad::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (_frames.empty() || _particleCount < 1) return;
    if (_light) {
        // With the same global z, and added first, the lighting comes before the particles that
        // need it.
        _lighting.globalZ = getGlobalZ();
        renderer.add(&_lighting);
    }
    // Names the engine's class on purpose: `QPLParticleSystem::draw` in between is empty and would
    // show nothing.
    QuadEmitter::draw(renderer, transform, flags);
}
