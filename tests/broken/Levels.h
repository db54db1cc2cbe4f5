#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Levels of the goods-sorting game, and records of how one was played.
std::vector<engine::Bytes> levelSamples();
void readLevel(engine::ByteSpan bytes);
std::vector<engine::Bytes> recordSamples();
void readRecord(engine::ByteSpan bytes);
