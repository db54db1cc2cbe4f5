#pragma once

// Who walks about on the home map. Each has a picture and a description, "character_NAME".
inline constexpr const char* kPeople[] = {"mary", "jack", "kitty", "miller", "monica"};
