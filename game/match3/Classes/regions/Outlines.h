#pragma once

#include "game/match3/Classes/outline/Game9PalacesConstruct.h"

#include <memory>
#include <string>
#include <vector>

using Outline = std::unique_ptr<Game9PalacesConstruct>;

// Drawn into the candy layer from the pictures "STEM_in.png" and "STEM_out.png", round all cells that are inside.
Outline drawOutline(const std::string& stem, int z, std::function<bool(LogicPos cell)> isInside);

// The rims of a level's honey, which only ever grows, and of its groups of boxes, each of which breaks as a whole.
class Outlines {
public:
    static Outlines& get();

    void drawHoney();
    void honeyGrew();   // however often in a frame, it is drawn anew once

    void drawBoxes();   // and tells each box its group
    void boxesBroke(int group);

    void show(LogicPos cell, bool appear, float fade, float delay);

private:
    Outline _honey;
    std::vector<Outline> _boxes;   // by group
};
