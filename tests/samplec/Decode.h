#pragma once

#include "samples/compiler/media/Program.h"

#include <google/protobuf/message_lite.h>
#include <gtest/gtest.h>
#include <sstream>
#include <string>

namespace samples {

// A packed message as text on one line, the way schemas name its fields.
inline std::string decode(const std::string& bytes, const std::string& type, const std::string& schema,
                          const std::string& folder = PROJECT) {
    std::istringstream text(
        runProgram({"protoc", "--proto_path=" + folder, "--decode=" + type, folder + "/" + schema}, bytes));
    std::string line;
    for (std::string word; text >> word;) line += (line.empty() ? "" : " ") + word;
    return line;
}

}   // namespace samples
