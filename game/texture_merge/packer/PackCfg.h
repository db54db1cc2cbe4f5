#pragma once

#include "game/texture_merge/packer/MaxRects.h"

#include <string>
#include <vector>

namespace pkr {

inline constexpr int kLargestPage = 4096;   // pixels along a side, as every graphics card takes them

struct ImagesInPlist {
    std::string plist;
    std::vector<std::string> names;   // empty: all its frames
};

// What to pack, how, and where to put it.
struct PackCfg {
    std::vector<ImagesInPlist> plists;
    std::vector<std::string> images;   // files that belong to no sheet

    rbp::Rule mode = rbp::Rule::bottomLeft;
    bool allowRotation = true;
    bool trim = true;   // takes the clear borders off `images`
    int padding = 2;    // pixels between frames, and round the page

    // With both above 0 pages have just that size, or at most that size. Else there is one, as big as needed.
    int maxWidth = 0, maxHeight = 0;
    bool sizeIsMaximum = false;
    bool keepPageSize = false;    // powers of two, not cut down to what they hold
    size_t maxPages = SIZE_MAX;   // a job that needs more fails

    bool layoutOnly = false;   // the pages have nothing but their sizes, as they are before scaling, and no files

    float scale = 1;
    bool frameScaleRatio = true;   // false: the sheet says once for all frames how much smaller they are stored

    // One page is NAME.plist with its picture; several are NAME-0, NAME-1 and so on.
    std::string outputName;
    std::string outputDir;   // ends with "/"; empty: the writable folder
    bool useWebp = true;     // else png
    // The engine thread may read the files at any time, so it has to put them in place itself.
    bool isReadMeanwhile = true;
};

}   // namespace pkr
