#pragma once

#include "engine/base/Bytes.h"

#include <vector>

// The files of the home's tasks, triggers and people.
std::vector<engine::Bytes> taskChainSamples();
void readTaskChain(engine::ByteSpan bytes);

std::vector<engine::Bytes> triggerSamples();   // their definitions and their save file
void readTriggers(engine::ByteSpan bytes);

std::vector<engine::Bytes> personSamples();   // a person's description and their animations, in one text
void readPerson(engine::ByteSpan bytes);
