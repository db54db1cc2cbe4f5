#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// Sheets that are packed anew, and the records of merged areas.
void packSheet(engine::ByteSpan bytes);
std::vector<engine::Bytes> mergeRecordSamples();
void readMergeRecord(engine::ByteSpan bytes);
