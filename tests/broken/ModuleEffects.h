#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Particle effects, as text and as streams.
std::vector<engine::Bytes> moduleSamples();
void readModules(engine::ByteSpan bytes);
