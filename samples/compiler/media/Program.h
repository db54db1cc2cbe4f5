#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace samples {

// Runs a program with this input and gives what it prints. Throws its complaints when it fails.
// Several threads may run programs at the same time.
std::string runProgram(const std::vector<std::string>& command, std::string_view input);

}   // namespace samples
