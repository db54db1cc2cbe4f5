#pragma once

#include <string>

namespace engine {

// Where the translated text of a label or button comes from. The engine only keeps it; whoever sets texts reads it.
struct LocalizationModel {
    bool localized = false;
    bool useCustomFile = false;   // else the game's common table
    std::string customFilePath;
    std::string key;
};

}   // namespace engine
