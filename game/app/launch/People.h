#pragma once

#include <string>

// Who walks about on the home map. Each has a picture and a description, "character_NAME".
inline constexpr const char* kPeople[] = {"mary", "jack", "kitty", "miller", "monica"};

// Unseen, unless they were seen when the game was left.
void bringToMap(const std::string& person);
