#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Particle effects: property lists, and the JSON files of match-3.
std::vector<engine::Bytes> emitterSamples();
void readEmitter(engine::ByteSpan bytes);
std::vector<engine::Bytes> effectSamples();
void readEffect(engine::ByteSpan bytes);
