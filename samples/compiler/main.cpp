// samplec: turns the readable sources in samples/ into the resources that the game loads.

#include "samples/compiler/Samples.h"

#include <iostream>

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "usage: samplec PROJECT OUTPUT NOTES\n";
        return 2;
    }
    std::vector<std::string> mistakes = samples::compileSamples({arguments[1], arguments[2], arguments[3]});
    for (const std::string& mistake : mistakes) std::cerr << mistake << "\n";
    return mistakes.empty() ? 0 : 1;
}
