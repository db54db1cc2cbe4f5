// samplec: turns the readable sources in samples/ into the resources that the game loads.

#include "samples/compiler/Samples.h"

#include <iostream>

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: samplec PROJECT OUTPUT NOTES\n";
        return 2;
    }
    samples::SampleFolders folders{arguments[1], arguments[2], arguments[3]};
    std::vector<std::string> mistakes;
    try {
        samples::Media media = samples::compileMedia({folders.project + "/samples", folders.output, folders.notes});
        mistakes = samples::compileSamples(folders, media);
    } catch (const std::exception& error) {
        mistakes = {error.what()};
    }
    for (const std::string& mistake : mistakes) std::cerr << mistake << "\n";
    return mistakes.empty() ? 0 : 1;
}
