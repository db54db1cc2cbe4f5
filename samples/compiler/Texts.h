#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

// Turns the game's texts into the tables that its parts read, by file name. Each key has a text for each
// language; the English one stands in for a missing one. A text that no font of the game can draw is a mistake.
//
//   {"intro_continue": {"en": "Continue", "de": "Weiter"}}
std::map<std::string, std::string> compileTexts(const Value& source);

}   // namespace samples
