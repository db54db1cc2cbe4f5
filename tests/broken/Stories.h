#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Story files, and the tables that they share. Both are tried by playing.
std::vector<engine::Bytes> storySamples();
void readStory(engine::ByteSpan bytes);
std::vector<engine::Bytes> storyTableSamples();
void readStoryTable(engine::ByteSpan bytes);
