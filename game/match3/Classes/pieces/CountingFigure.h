#pragma once

#include "game/match3/Classes/pieces/Shows.h"

// A figure that shows a number: it rests on "3", plays "3-2", and rests on "2".
struct CountingFigure {
    shows::Figure* figure = nullptr;   // a child of whoever counts
    std::string prefix, separator;

    shows::Figure* operator->() const { return figure; }

    void rest(int number, bool loop = true) const { figure->play(0, shows::named(prefix, number), loop); }
    // From this number to the one below. Answers how long that takes.
    float countDown(int from) const {
        const std::string name = shows::named(prefix, from, separator, from - 1);
        figure->play(0, name, false);
        return figure->getAnimTime(name);
    }
};
