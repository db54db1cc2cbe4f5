#pragma once

#include "engine/render/Program.h"

// A new state of the program with this key, which is built from its files unless the level's loading has done that.
// Null when a file is missing.
inline engine::ProgramState* shaderState(const char* key, const char* vertexFile, const char* fragmentFile) {
    engine::Program* program = engine::programs().find(key);
    if (!program && (program = engine::programs().buildFromFiles(vertexFile, fragmentFile)))
        engine::programs().put(key, program);
    return program ? engine::ProgramState::create(program) : nullptr;
}
