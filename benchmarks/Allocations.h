#pragma once

#include <cstddef>

// How often this program has asked for memory, for benchmarks of code that must not.
size_t countAllocations();
