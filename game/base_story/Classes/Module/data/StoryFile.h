#pragma once

#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <optional>
#include <string>
#include <vector>

namespace base_story {

// The plots of the file NAME.pb, in the order of their ids. None when it is missing, empty or damaged.
std::optional<std::vector<PlotConfig>> readStory(const std::string& name);

}   // namespace base_story
