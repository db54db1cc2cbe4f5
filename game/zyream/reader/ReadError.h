#pragma once

#include <stdexcept>

namespace zyream {

// Ends the reading of a whole file, sub-files and all. It never leaves the reader, which logs it and answers null.
class ReadError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

}   // namespace zyream
