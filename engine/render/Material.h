#pragma once

#include "engine/base/Containers.h"
#include "engine/render/Program.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A look from a file: techniques of passes, each with a program, its floats and a blend function.
// {"techniques":[{"passes":[{"vertex":"","fragment":"","blend":[1,771],"floats":{}}]}]}
class Material : public Ref {
public:
    static Material* fromFile(const std::string& path);   // null when missing or malformed

    struct Pass {
        RefPtr<ProgramState> state;
        BlendFunc blend;
    };
    struct Technique {
        std::vector<Pass> passes;
    };
    const std::vector<Technique>& getTechniques() const { return _techniques; }

    void updateUniformTime(float seconds);   // adds to "u_time"
    // In all passes.
    void setFloat(std::string_view name, float value);
    void setVec4(std::string_view name, Vec4 value);
    void setTexture(std::string_view name, Texture* texture);
    Material* clone() const;

private:
    std::vector<Technique> _techniques;
    float _time = 0;
};

}   // namespace engine
