#pragma once

#include "engine/render/Canvas.h"
#include "game/match3/Classes/outline/OutlineBuilder.h"

#include <functional>
#include <string>
#include <vector>

namespace PALACE_VORNIX {

// The outline of a lesson's cells. Its pieces are drawn once, into the open canvas.
class Game9PalacesConstruct : public OutlineBuilder {
public:
    using Position = std::function<engine::Vec2(LogicPos cell, engine::Vec2 corner)>;

    using OutlineBuilder::OutlineBuilder;

    void setQuery(std::function<bool(LogicPos cell)> isInside) { _query = std::move(isInside); }
    void setBlendFunc(engine::BlendFunc blend) { _blend = blend; }
    void setPositionFunc(Position position, float scale = 1);
    void buildInRender();
    void disappear(LogicPos cell, float seconds, float more);   // of one that was built on layers

protected:
    bool isInside(LogicPos cell) const override { return _query && _query(cell); }
    void show(GamePalace* piece, LogicPos cell, engine::Vec2 corner) override;

private:
    std::function<bool(LogicPos)> _query;
    Position _position;
    float _scale = 1;
    engine::BlendFunc _blend = engine::BlendFunc::straight();
    bool _renderMode = false;
};

}   // namespace PALACE_VORNIX

// The shade that a lesson lays over the whole window, with holes where the player is to look. It is painted once.
class TutorialMask {
public:
    TutorialMask();

    void cutHole(const std::string& image, engine::Vec2 middle, engine::Size size);   // in the world
    void cutCells(const std::vector<LogicPos>& cells);                                // of the board that is shown
    engine::Sprite* finish();                                                         // autoreleased

private:
    engine::RefPtr<engine::Canvas> _canvas;
};
