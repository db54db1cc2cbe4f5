#include "game/match3/Classes/tutorial/TutorialMask.h"

#include "engine/actions/act.h"
#include "engine/app/Stage.h"
#include "engine/render/Canvas.h"
#include "engine/sprites/NineSlice.h"
#include "engine/textures/SpriteFrames.h"
#include "game/match3/Classes/M3GVar.h"
#include "game/match3/Classes/UI/board/IG_TileMap.h"
#include "game/match3/Classes/board/CtlGridMap.h"

#include <algorithm>

using namespace engine;

void PALACE_VORNIX::Game9PalacesConstruct::setPositionFunc(Position position, float scale) {
    _position = std::move(position);
    _scale = scale;
}

void PALACE_VORNIX::Game9PalacesConstruct::buildInRender() {
    _renderMode = true;
    build();
    reset();
}

void PALACE_VORNIX::Game9PalacesConstruct::disappear(LogicPos cell, float seconds, float more) {
    for (GamePalace* piece : piecesAt(cell)) piece->run(act::ease(Ease::in, act::fadeOut(seconds + more), 3));
    forget(cell);
}

void PALACE_VORNIX::Game9PalacesConstruct::show(GamePalace* piece, LogicPos cell, Vec2 corner) {
    if (!_renderMode) return OutlineBuilder::show(piece, cell, corner);
    piece->setPosition(_position ? _position(cell, corner) : CtlGridMap::getInstance()->getGridPosition(cell) + corner);
    piece->setScale(_scale);
    piece->setBlendFunc(_blend);
    if (Canvas* canvas = Canvas::current()) canvas->draw(piece);
}

TutorialMask::TutorialMask() {
    const Size window = stage().getVisibleSize();
    _canvas = Canvas::create(int(window.width) + 2, int(window.height) + 2);
    _canvas->begin({0, 0, 0, 0});
    Sprite* shade = Sprite::fromName("bg_guide_1.png");
    const Size size = shade ? shade->getContentSize() : Size();
    if (size.width < 1 || size.height < 1) return;
    shade->setAnchorPoint({});
    for (int column = 0; float(column) * size.width <= window.width; ++column) {
        for (int row = 0; float(row) * size.height <= window.height; ++row) {
            shade->setPosition(float(column) * size.width, float(row) * size.height);
            _canvas->draw(shade);
        }
    }
}

void TutorialMask::cutHole(const std::string& image, Vec2 middle, Size size) {
    NineSlice* hole = NineSlice::fromFrame(spriteFrames().findOrLoad(image));
    if (!hole) return;
    hole->setAnchorPoint({0.5f, 0.5f});
    hole->setPosition(middle);
    hole->setContentSize(size);
    hole->setBlendFunc(BlendFunc::disabled());
    _canvas->draw(hole);
}

void TutorialMask::cutCells(const std::vector<LogicPos>& cells) {
    const IG_TileMap& board = *M3GVar::_IG_TileMap;
    const auto has = [&](LogicPos cell) { return std::ranges::count(cells, cell) > 0; };
    const auto inWorld = [&](LogicPos cell, Vec2 corner) {
        return board.cellInWorld(cell) + corner * board.getScale();
    };

    PALACE_VORNIX::Game9PalacesConstruct outline(false);
    outline.init("img_novice_1_1.png", "img_novice_1_2.png");
    outline.setQuery(has);
    outline.setBlendFunc(BlendFunc::disabled());
    outline.setPositionFunc(inWorld, board.getScale());
    outline.buildInRender();

    // Where two cells touch only at a corner, the outline's pieces have covered each other.
    for (const LogicPos cell : cells) {
        for (const auto& [down, image] : {std::pair{1.f, "img_novice_2.png"}, {-1.f, "img_novice_3.png"}}) {
            if (has(cell + LogicPos(1, 0)) || has(cell + LogicPos(0, down)) || !has(cell + LogicPos(1, down))) continue;
            Sprite* joint = Sprite::fromName(image);
            if (!joint) continue;
            joint->setPosition(inWorld(cell, Vec2(1, -down) * (m3::kCellSize / 2)));
            joint->setScale(board.getScale());
            joint->setBlendFunc(BlendFunc::disabled());
            _canvas->draw(joint);
        }
    }
}

Sprite* TutorialMask::finish() {
    _canvas->end();
    Sprite* mask = Sprite::fromTexture(_canvas->getTexture());
    mask->setFlippedY(true);
    mask->setAnchorPoint({});
    return mask;
}
