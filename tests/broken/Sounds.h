#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Sound files.
std::vector<engine::Bytes> soundSamples();
void readSound(engine::ByteSpan bytes);
