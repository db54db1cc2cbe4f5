#pragma once

#include "samples/compiler/media/Picture.h"

#include <string>
#include <vector>

namespace samples {

struct NamedPicture {
    std::string name;
    Picture picture;
};

// A frame of a sheet: where the visible part of its picture stands.
struct Frame {
    std::string name;
    Area place;                  // in the sheet
    Area visible;                // in the picture
    int width = 0, height = 0;   // of the picture
};

struct Sheet {
    Picture picture;
    std::vector<Frame> frames;
};

// Packs pictures into as few sheets as it can, none larger than 2048 x 2048. Empty borders are cut off,
// equal pictures share one place, and every frame keeps a margin, so that neighbours never shine through.
std::vector<Sheet> packSheets(const std::vector<NamedPicture>& pictures);

// The property list that tells the game where the frames are; `image` is the file of the sheet's picture.
std::string describeSheet(const Sheet& sheet, const std::string& image);

}   // namespace samples
