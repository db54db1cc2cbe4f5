#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Scene files, the shapes of floors, and ways to fly along.
std::vector<engine::Bytes> sceneSamples();
void readScene(engine::ByteSpan bytes);
std::vector<engine::Bytes> floorSamples();
void readFloor(engine::ByteSpan bytes);
std::vector<engine::Bytes> flightSamples();
void readFlight(engine::ByteSpan bytes);
