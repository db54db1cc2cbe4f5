#pragma once

#include "game/match3/Classes/outline/OutlineBuilder.h"

#include <functional>

namespace engine {
class FiniteAction;
}

// An outline that stays on the board, round honey, boxes, a puzzle or the board itself. It fades cell by cell.
class Game9PalacesConstruct : public OutlineBuilder {
public:
    using Query = std::function<bool(LogicPos cell, int group)>;

    // Never null; who creates it releases it.
    static Game9PalacesConstruct* create(const char* inImage, const char* outImage, bool separateDiagonals);
    static void release(Game9PalacesConstruct* builder) { delete builder; }
    using OutlineBuilder::OutlineBuilder;
    ~Game9PalacesConstruct() override;

    void setQuery(Query isInside) { _query = std::move(isInside); }
    void setGroup(int group) { _group = group; }   // for the query
    void reBuild();                                // not once the level has ended

    void palaceAppear(LogicPos cell, float fade, float delay);
    void palaceDissapper(LogicPos cell, float fade, float delay);
    void palaceInOut(LogicPos cell, float fadeIn, float fadeOut, float delay);
    void hiddenAllPalaces();

    void setPalaceFlash() { _flash = true; }   // for pieces placed from now on: they light up now and then
    void update(float seconds);

protected:
    bool isInside(LogicPos cell) const override { return _query && _query(cell, _group); }
    void show(GamePalace* piece, LogicPos cell, engine::Vec2 corner) override;
    virtual engine::FiniteAction* fadeTo(float seconds, uint8_t opacity) const;

private:
    Query _query;
    int _group = 0;
    bool _flash = false;
    float _flashClock = 0, _flashPeak = 0;
};
