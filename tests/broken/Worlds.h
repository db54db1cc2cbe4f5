#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// The home's tables of objects and of assets, and its save file.
std::vector<engine::Bytes> objectTableSamples();
void readObjectTable(engine::ByteSpan bytes);
std::vector<engine::Bytes> assetTableSamples();
void readAssetTable(engine::ByteSpan bytes);
std::vector<engine::Bytes> worldSaveSamples();
void readWorldSave(engine::ByteSpan bytes);
