#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Baked figures: all animations of a file, played, mixed and drawn.
std::vector<engine::Bytes> bakedSamples();
void readBaked(engine::ByteSpan bytes);
