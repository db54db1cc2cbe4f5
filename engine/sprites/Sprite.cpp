/*
 * Keeps one textured quad in step with a frame, a size, two flips and a colour, and hands it to
 * the renderer. A texture is wrapped into a frame, so the frame is the one source of the picture,
 * and setSpriteFrame is the way in for textures and rectangles alike. Setters that change shape or
 * colour just mark the quad, and draw rebuilds it when needed. An enabled material replaces the
 * plain command by one for each of its passes.
 */
#include "engine/sprites/Sprite.h"

#include "engine/app/Stage.h"
#include "engine/sprites/FramePicture.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

namespace engine {

namespace {

// Looks at the picture before making anything, so a missing one gives null and not an empty
// sprite.
template <class Show> Sprite* makeSprite(bool hasPicture, Show show) {
    if (!hasPicture) return nullptr;
    Sprite* sprite = Sprite::create();
    if (sprite) show(*sprite);
    return sprite;
}

}   // namespace

Sprite* Sprite::create() {
    return createRef<Sprite>();
}

Sprite* Sprite::fromFile(const std::string& file) {
    return fromTexture(textures().addImage(file));
}

Sprite* Sprite::fromFrame(const std::string& name) {
    return fromFrame(spriteFrames().findOrLoad(name));
}

Sprite* Sprite::fromFrame(SpriteFrame* frame) {
    return makeSprite(frame, [&](Sprite& sprite) { sprite.setSpriteFrame(frame); });
}

Sprite* Sprite::fromName(const std::string& name) {
    if (SpriteFrame* frame = spriteFrames().find(name)) return fromFrame(frame);
    return fromFile(name);
}

Sprite* Sprite::fromTexture(Texture* texture) {
    return makeSprite(texture, [&](Sprite& sprite) { sprite.setTexture(texture); });
}

Sprite* Sprite::fromTexture(Texture* texture, const Rect& rect) {
    return makeSprite(texture, [&](Sprite& sprite) {
        // Must come first: setTextureRect takes the texture from the current frame and does
        // nothing without one.
        sprite.setTexture(texture);
        sprite.setTextureRect(rect);
    });
}

Sprite::Sprite() {
    Node::setAnchorPoint({0.5f, 0.5f});
}

bool Sprite::init() {
    return Node::init();
}

void Sprite::setSpriteFrame(SpriteFrame* frame) {
    if (!frame) return;
    // The frame goes in before pickBlend, which reads the texture through it. The content size is
    // reset as well: a sprite stretched to 100x50 goes back to 64x64 with a frame of that logical
    // size.
    _frame = frame;
    _quadDirty = true;
    pickBlend();
    setContentSize(frame->logicalSize());
}

void Sprite::setSpriteFrame(const std::string& name) {
    setSpriteFrame(spriteFrames().findOrLoad(name));
}

void Sprite::setTexture(Texture* texture) {
    if (!texture) {
        // Unlike a null frame, a null texture empties the sprite. Size and blend function stay,
        // and draw stops at its first check.
        _frame = nullptr;
        return;
    }
    setSpriteFrame(SpriteFrame::whole(texture));
}

void Sprite::setTexture(const std::string& file) {
    if (Texture* texture = textures().addImage(file)) setTexture(texture);
}

Texture* Sprite::getTexture() const {
    return _frame ? _frame->getTexture() : nullptr;
}

void Sprite::setTextureRect(const Rect& rect) {
    if (Texture* texture = getTexture()) setSpriteFrame(SpriteFrame::create(texture, rect));
}

Rect Sprite::getTextureRect() const {
    return _frame ? _frame->getRect() : Rect();
}

void Sprite::setFlippedX(bool flipped) {
    // Compared before the assignment, and with |= so that an unchanged flip can't erase an earlier
    // mark.
    _quadDirty |= flipped != _flipX;
    _flipX = flipped;
}

void Sprite::setFlippedY(bool flipped) {
    _quadDirty |= flipped != _flipY;
    _flipY = flipped;
}

void Sprite::setBlendFunc(BlendFunc blend) {
    _blend = blend;
}

void Sprite::setContentSize(Size size) {
    Node::setContentSize(size);
    _quadDirty = true;
}

void Sprite::setOpacityModifyRGB(bool modify) {
    _modifyRGB = modify;
    _quadDirty = true;
}

void Sprite::pickBlend() {
    const Texture* texture = getTexture();
    if (!texture) return;
    // Follows the texture even when a custom blend function stays, so a value from
    // setOpacityModifyRGB lasts until the next frame is set.
    _modifyRGB = texture->isPremultiplied();
    if (_blend == BlendFunc::premultiplied() || _blend == BlendFunc::straight()) _blend = texture->plainBlend();
}

// --- Material ---

void Sprite::setMaterial(const std::string& path, const std::map<std::string, float>& floats) {
    _material = Material::fromFile(path);
    if (!_material) return;
    for (const auto& [name, value] : floats) _material->setFloat(name, value);
    // The uniforms belong to a material, so a picture given earlier is handed to the new one.
    if (_params) setParamsTexture(_params);
}

void Sprite::setMaterialEnable(bool enable) {
    _materialOn = enable;
}

void Sprite::setParamsTexture(SpriteFrame* frame) {
    _params = frame;
    if (!_material || !frame || !frame->getTexture()) return;
    const Size whole = frame->getTexture()->getContentSize();
    const Rect& rect = frame->getRect();
    _material->setTexture("u_params", frame->getTexture());
    // As fractions of the texture: a 32x32 frame at (64, 0) in a 128x64 texture gives 0.5, 0,
    // 0.25, 0.5.
    _material->setVec4("u_paramsRect", {rect.origin.x / whole.width, rect.origin.y / whole.height,
                                        rect.size.width / whole.width, rect.size.height / whole.height});
}

// --- Drawing ---

void Sprite::updateQuad() {
    // Needs a frame; draw checks for one before it calls this.
    const FramePicture picture(*_frame, getContentSize(), _flipX, _flipY);
    Color4 color(getDisplayedColor(), getDisplayedOpacity());
    if (_modifyRGB) color = premultiplied(color);
    const Rect& box = picture.box;
    _quad.topLeft = {{box.left(), box.top(), 0}, color, picture.uv(0, 0)};
    _quad.bottomLeft = {{box.left(), box.bottom(), 0}, color, picture.uv(0, 1)};
    _quad.topRight = {{box.right(), box.top(), 0}, color, picture.uv(1, 0)};
    _quad.bottomRight = {{box.right(), box.bottom(), 0}, color, picture.uv(1, 1)};
}

void Sprite::draw(Renderer& renderer, const Mat4& transform, uint32_t flags) {
    if (!getTexture()) return;
    if (_quadDirty) {
        // Cleared first, so a mark made by an override of updateQuad survives for the next draw.
        _quadDirty = false;
        updateQuad();
    }
    const Vec2 low = _quad.bottomLeft.position.xy(), high = _quad.topRight.position.xy();
    if (!renderer.canSee(transform, Rect(low, Size(high - low)))) return;

    // Lives on the stack and is set anew for each pass, so the renderer must take what it needs
    // inside add.
    DrawQuads command;
    if (!_material || !_materialOn) {
        command.set(getGlobalZ(), getTexture(), getProgramState(), _blend, &_quad, 1, transform, flags);
        renderer.add(&command);
        return;
    }
    _material->updateUniformTime(stage().getDelta());
    for (const Material::Technique& technique : _material->getTechniques()) {
        for (const Material::Pass& pass : technique.passes) {
            command.set(getGlobalZ(), getTexture(), pass.state, pass.blend, &_quad, 1, transform, flags);
            renderer.add(&command);
        }
    }
}

}   // namespace engine
