#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// The home's table of looks, the prices of its tasks, and the table of what is downloaded.
std::vector<engine::Bytes> homeSamples();
void readHome(engine::ByteSpan bytes);
