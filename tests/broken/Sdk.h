#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// What the makers' servers send, and the switches of the app.
std::vector<engine::Bytes> payloadSamples();
void readPayload(engine::ByteSpan bytes);
std::vector<engine::Bytes> serverTextSamples();
void readServerText(engine::ByteSpan bytes);
std::vector<engine::Bytes> appTextSamples();
void readAppText(engine::ByteSpan bytes);
