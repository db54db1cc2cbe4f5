#pragma once

#include "engine/nodes/Node.h"
#include "engine/render/Program.h"

// A shader through which the whole board is seen while it is enabled. CaptureNode keeps it, steps it and draws with it;
// it has no place in the scene.
class EffectNode : public engine::Node {
public:
    bool init() override;   // false: a shader file is missing

    virtual void setEffectEnable(bool enabled) { _isEnabled = enabled; }
    bool isEffectEnable() const { return _isEnabled; }
    virtual void setupUniforms() {}   // before each drawing
    engine::ProgramState* getShader() const { return _shader; }

protected:
    // Its program in the cache, and the files that it is built from if it isn't there yet. "": the built-in vertex
    // shader.
    virtual const char* getCachedFragKey() const = 0;
    virtual const char* getVertName() const = 0;
    virtual const char* getFragName() const = 0;

private:
    engine::RefPtr<engine::ProgramState> _shader;
    bool _isEnabled = true;
};
