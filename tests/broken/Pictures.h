#pragma once

#include "engine/base/Bytes.h"

#include <vector>

std::vector<engine::Bytes> pictureSamples();   // png, webp and jpeg in all their forms
void readPicture(engine::ByteSpan bytes);

std::vector<engine::Bytes> sheetSamples();
void readSheet(engine::ByteSpan bytes);
