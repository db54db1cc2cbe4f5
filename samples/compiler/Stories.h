#pragma once

#include "samples/compiler/Names.h"

#include <string>

namespace samples {

// Whether this source of a table tells a story.
bool isStory(const std::string& file);

// Throws at a plot that sends somebody to a cell that doesn't exist, or the camera where it can't get: to such a cell,
// to a thing that the map lacks, or out of the map's "focus". Also at a text or sound that doesn't exist. The game
// would go on without a word.
//
// `story` is a table packed from `file`; `world` is "object_config.pb".
void checkStory(const std::string& file, const std::string& story, const std::string& world, const Names& names);

}   // namespace samples
