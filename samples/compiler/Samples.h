#pragma once

#include "samples/compiler/media/Media.h"

#include <string>
#include <vector>

namespace samples {

struct SampleFolders {
    std::string project;   // with the sources in samples/ and the schemas in game/
    std::string output;    // what the game reads
    std::string notes;     // what the compiler remembers from one build to the next
};

// Compiles everything but pictures and sounds, which must lie in the output folder already. Removes what an earlier
// build made from sources that are gone.
//
// Nothing is written when there is a mistake; the result lists the mistakes, the first of each source.
std::vector<std::string> compileSamples(const SampleFolders& folders, const Media& media);

}   // namespace samples
