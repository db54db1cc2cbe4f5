#pragma once

#include <string>

namespace trigger {

// Builds the triggers of a definition file and hands them to the module.
class TriggerReader {
public:
    // False for a missing file, which changes nothing, and for a damaged one, which gives the triggers before the
    // damage.
    static bool parseFile(const std::string& fileName);
};

}   // namespace trigger
