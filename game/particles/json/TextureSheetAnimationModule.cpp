/*
 * Slices one texture into a grid of equal tiles and hands the owning particle system a display
 * frame for each step of the animation. Grid and frame range are read from the JSON once, at
 * construction; enabling the module then turns each step into a rectangle through
 * generateSpriteFrame.
 */
#include "game/particles/json/TextureSheetAnimationModule.h"

#include "game/particles/json/QPLParticleSystem.h"

#include <algorithm>

using namespace engine;

TextureSheetAnimationModule::TextureSheetAnimationModule(const Json& file, Texture* texture) :
    ParticleSystemModule(kTextureSheetAnimationModule), _texture(texture), _columns(file["tileX"].toInt()),
    _rows(file["tileY"].toInt()), _startFrame(file["startFrame"].toInt()),
    _frameCount(std::min(file["frameCount"].toInt(), kMostFrames)), _fromTop(file["flipTileY"].toInt() == 1),
    _randomStartFrame(file["useRandomStartFrame"].toBool()) {}

void TextureSheetAnimationModule::onEnable(bool on) {
    if (!on || !_owner) return;
    for (int i = 0; i < _frameCount; ++i) _owner->setDisplayFrame(generateSpriteFrame(i));
}

SpriteFrame* TextureSheetAnimationModule::generateSpriteFrame(int offset) const {
    if (!_texture || _columns < 1 || _rows < 1) return nullptr;
    const Size tile = getTileSize();
    // Added in 64 bits, since start and offset together may exceed an int. With 4 columns, 2 rows
    // and index 5, row and column are both 1; unless rows count from the top, up becomes 2 - 1 - 1
    // = 0.
    const int64_t index = int64_t(_startFrame) + offset;
    const int64_t row = index / _columns, column = index % _columns;
    const int64_t up = _fromTop ? row : _rows - 1 - row;
    const Rect rect(tile.width * float(column), tile.height * float(up), tile.width, tile.height);
    return SpriteFrame::create(_texture, rect, false, Vec2(), _texture->getContentSize());
}

Size TextureSheetAnimationModule::getTileSize() const {
    if (!_texture || _columns < 1 || _rows < 1) return {};
    const Size whole = _texture->getContentSize();
    return {whole.width / float(_columns), whole.height / float(_rows)};
}
