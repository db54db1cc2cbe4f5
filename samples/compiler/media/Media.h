#pragma once

#include <map>
#include <set>
#include <string>

namespace samples {

struct MediaFolders {
    std::string sources;      // samples/
    std::string output;       // what the game reads
    std::string notes;        // what the compiler remembers from one build to the next
    std::string maker = {};   // tells versions of this code apart: a new one may draw otherwise
    std::string fonts = "/usr/share/fonts/truetype";   // where the packages install them
};

// What the scenes may name.
struct Media {
    std::map<std::string, std::string> sheetOf;   // frame → its sheet, "gameUI.plist"; "" for a file of its own
    std::map<std::string, std::string> bankOf;    // sound event → its bank, "sample"
    std::set<std::string> bakedFiles;             // which the baker makes afterwards
};

// Makes all sheets, pictures, sounds, banks, puppets and fonts of the game, on all cores, and leaves alone
// what hasn't changed since the last time. Throws a SourceError for a mistake in a source.
Media compileMedia(const MediaFolders& folders);

}   // namespace samples
