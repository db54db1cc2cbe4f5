#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Match-3's packed levels, its level files, and the texts of its replays.
std::vector<engine::Bytes> levelPackSamples();
void readLevelPack(engine::ByteSpan bytes);
std::vector<engine::Bytes> match3LevelSamples();
void readMatch3Level(engine::ByteSpan bytes);
std::vector<engine::Bytes> replaySamples();
void readReplay(engine::ByteSpan bytes);
