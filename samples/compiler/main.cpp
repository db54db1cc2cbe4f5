// samplec: turns the readable sources in samples/ into the resources that the game loads.

#include "samples/compiler/Samples.h"
#include "samples/compiler/Source.h"
#include "samples/compiler/media/Notes.h"

#include <filesystem>
#include <iostream>
#include <set>

namespace {

// The set sorts the paths, because a directory is listed in no fixed order and the digest must not
// depend on it. Only the contents go in, not the names.
std::string digestOfFiles(const std::string& folder) {
    const std::set<std::filesystem::path> files(std::filesystem::directory_iterator(folder), {});
    std::string all;
    for (const auto& file : files) all += samples::readFile(file);
    return samples::digest(all);
}

}   // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: samplec PROJECT OUTPUT NOTES\n";
        return 2;
    }
    samples::SampleFolders folders{arguments[1], arguments[2], arguments[3]};
    std::vector<std::string> mistakes;
    // An exception ends the work and becomes the only mistake, while compileSamples can return
    // several. Both ways end in the same output and exit code 1; 2 is kept for a wrong call.
    try {
        const std::string sources = folders.project + "/samples";
        // The media come first, because compileSamples needs them.
        samples::Media media =
            samples::compileMedia({sources, folders.output, folders.notes, digestOfFiles(sources + "/compiler/media")});
        mistakes = samples::compileSamples(folders, media);
    } catch (const std::exception& error) {
        mistakes = {error.what()};
    }
    for (const std::string& mistake : mistakes) std::cerr << mistake << "\n";
    return mistakes.empty() ? 0 : 1;
}
