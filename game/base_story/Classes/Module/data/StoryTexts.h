#pragma once

#include <string>

namespace base_story {

// The text of that key in the player's language, else in English, else the key itself; with the player's name
// wherever it says "@name@".
std::string getContent(const std::string& key);

}   // namespace base_story
