#pragma once

#include "engine/base/RefPtr.h"
#include "engine/base/Value.h"
#include "engine/textures/Texture.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

namespace tp {

// The frames of one area's atlases among the engine's. They get there a few dozen at a time, and each takes the place
// of the one that had its name: so none is ever missing, and old and new may be shown side by side.
class AtlasFrames {
public:
    struct Sheet {
        engine::Dict data;
        engine::RefPtr<engine::Texture> texture;
    };
    using Sheets = std::map<std::string, Sheet>;   // by their file names

    AtlasFrames() = default;
    AtlasFrames(const AtlasFrames&) = delete;
    AtlasFrames& operator=(const AtlasFrames&) = delete;
    ~AtlasFrames();

    // `done` runs when all are there and the old ones gone, unless a further call comes first.
    void replaceBy(const Sheets& sheets, std::function<void()> done);
    bool isReplacing() const { return bool(_done); }
    void finishNow();

private:
    void queueParts(const std::string& name, const Sheet& sheet, const engine::Dict& except = {});
    void applyNextPart();

    std::map<std::string, engine::Dict> _held;   // the sheets that are there once the parts are
    std::deque<Sheet> _parts;                    // the frames of one without a texture are to go
    std::function<void()> _done;
};

}   // namespace tp
