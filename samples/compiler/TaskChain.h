#pragma once

#include "samples/compiler/Names.h"

#include <string>

namespace samples {

inline constexpr const char* kTaskTable = "taskChain.pb";

// Throws at a node that names what doesn't exist: a node, story, trigger, group, type or picture; also at one that
// lacks what it needs to begin. The game would go on without a word, with an empty day or a task that nobody can begin.
//
// `chain` is the table packed from `file`; `triggers` is "triiger_config.pb".
void checkTaskChain(const std::string& file, const std::string& chain, const std::string& triggers, const Names& names);

}   // namespace samples
