#pragma once

#include <string>
#include <vector>

namespace samples {

struct SampleFolders {
    std::string project;   // with the sources in samples/ and the schemas in game/
    std::string output;    // what the game reads
    std::string notes;     // what the compiler remembers from one build to the next
};

// Compiles all sources and removes what an earlier build made from sources that are gone. Nothing but pictures
// and sounds is written when there is a mistake; the result lists the mistakes, the first of each source.
std::vector<std::string> compileSamples(const SampleFolders& folders);

}   // namespace samples
