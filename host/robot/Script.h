#pragma once

#include <optional>
#include <string>
#include <vector>

namespace robot {

// One line of a script: `tap startBtn`, `see "Level 3"`. Quotes hold a word with blanks together.
struct Line {
    std::string file;
    int number = 0;
    std::string text;
    std::vector<std::string> words;
};
using Script = std::vector<Line>;

// The steps of a script file, without empty lines and remarks (#). In the place of a line `do FILE [TIMES]` stand the
// steps of that script, which is looked for beside this one. Nothing, after saying why, when one can't be read.
std::optional<Script> readScript(const std::string& file);

// What is played between the program's start and its end.
struct Launch {
    std::vector<std::string> options;   // that it has beside those of the command line
    Script script;
};

// A line `restart [OPTIONS]` or `kill [OPTIONS]` ends one launch and begins the next.
std::vector<Launch> launchesOf(const Script& script);

}   // namespace robot
