#pragma once

#include "samples/compiler/Source.h"

#include <string>
#include <vector>

namespace samples {

// Where the sources are: in samples/ what all modules of the game share, and in a folder for each module what is its
// own. All of them have the same files and folders, and are read in the order of their names.
class Modules {
public:
    explicit Modules(const std::string& sources);

    std::vector<std::string> files(const std::string& folder) const;   // all below "scenes", say

    // The files of this name as one: a sheet may have pictures of several modules. No two may draw the same picture.
    Value joined(const std::string& file) const;

private:
    std::vector<std::string> _folders;
};

}   // namespace samples
