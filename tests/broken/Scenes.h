#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Scene files, and the shapes of floors.
std::vector<engine::Bytes> sceneSamples();
void readScene(engine::ByteSpan bytes);
std::vector<engine::Bytes> floorSamples();
void readFloor(engine::ByteSpan bytes);
