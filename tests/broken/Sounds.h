#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Sound files, sound banks and the name tables beside them.
std::vector<engine::Bytes> soundSamples();
void readSound(engine::ByteSpan bytes);
std::vector<engine::Bytes> bankSamples();
void readBank(engine::ByteSpan bytes);
std::vector<engine::Bytes> nameTableSamples();
void readNameTable(engine::ByteSpan bytes);
