#pragma once

#include "engine/base/Bytes.h"

#include <span>
#include <vector>

// A function that reads bytes from outside, and files that it can read.
struct Reader {
    const char* name;
    std::vector<engine::Bytes> (*samples)();
    void (*read)(engine::ByteSpan bytes);   // may refuse them, but must neither crash, hang nor take all memory
};

std::span<const Reader> allReaders();
