#pragma once

#include "engine/base/Value.h"
#include "engine/images/Image.h"

#include <string>

namespace tp {

// A packed page, so far prepared that a frame can afford to make its texture.
struct Atlas {
    std::string plistPath;
    engine::Dict plistData;
    engine::RefPtr<engine::Image> image;
};

}   // namespace tp
