/*
 * Cuts outline pieces as ninths out of two pictures, and lets chosen ones glow through a shader.
 * The strength of the glow is one static value, which each glowing piece hands to its shader in
 * its own update.
 */
#include "game/match3/Classes/outline/GamePalace.h"

#include "engine/textures/Textures.h"
#include "game/match3/Classes/effects/light/Shaders.h"

using namespace engine;

GamePalace* GamePalace::createWithTexture(Texture* texture, const Rect& rect) {
    GamePalace* piece = texture ? createRef<GamePalace>() : nullptr;
    if (!piece) return nullptr;
    texture->setSmooth(false);   // else its neighbours in the picture would show at its edges
    piece->setTexture(texture);
    piece->setTextureRect(rect);
    return piece;
}

void GamePalace::startFlashLight() {
    // Pieces that blend additively, or find no shader, stay plain and ask for no updates, so
    // update can count on the program state.
    ProgramState* light = getBlendFunc() == BlendFunc::additive() ? nullptr : shaderState("light", "", "light.fsh");
    if (!light) return;
    setProgramState(light);
    updateEachFrame();
}

void GamePalace::update(float) {
    getProgramState()->setFloat("u_flash_time", _tFlashFract);
}

bool Game9PalacesFactory::init(const std::string& inImage, const std::string& outImage) {
    const auto load = [](const std::string& image) {
        Texture* texture = textures().addImage(image);
        // A placeholder counts as missing, or the outline would be made of it.
        return texture && !textures().isPlaceholder(texture) ? texture : nullptr;
    };
    _in = load(inImage);
    _out = load(outImage);
    return _in && _out;
}

GamePalace* Game9PalacesFactory::getPalaces(PALACES_POS position) const {
    if (!_in || !_out) return nullptr;
    // Measured on the first picture for both, so the second must have the same size.
    const Size ninth = _in->getContentSize() / 3;
    // Position 14 gives column 14 % 3 = 2 and row 14 % 9 / 3 = 1: the middle row's right ninth, in
    // the second picture.
    const Vec2 corner(ninth.width * float(position % 3), ninth.height * float(position % 9 / 3));
    GamePalace* piece = GamePalace::createWithTexture(position < 9 ? _in : _out, {corner, ninth});
    piece->setPalacePosition(position);
    return piece;
}
