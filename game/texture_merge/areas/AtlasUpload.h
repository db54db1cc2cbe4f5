#pragma once

#include "engine/base/RefPtr.h"
#include "engine/textures/Texture.h"
#include "game/texture_merge/packer/PackImages.h"

#include <functional>
#include <vector>

namespace tp {

// A page whose picture is on the graphics side.
struct Atlas {
    std::string plistPath;
    engine::Dict plistData;
    engine::RefPtr<engine::Texture> texture;
};

// Makes textures of packed pages, a strip in each frame: a whole page at once would make the game stumble.
class AtlasUpload {
public:
    using Done = std::function<void(std::vector<Atlas> atlases)>;   // none when a texture can't be made

    AtlasUpload() = default;
    AtlasUpload(const AtlasUpload&) = delete;
    AtlasUpload& operator=(const AtlasUpload&) = delete;
    ~AtlasUpload();

    // One upload at a time; `done` may start the next.
    void start(std::vector<pkr::PackedPage> pages, Done done);

private:
    void step();
    void beginPage();
    void uploadStrip();
    void finish(std::vector<Atlas> atlases);

    std::vector<pkr::PackedPage> _pages;
    std::vector<Atlas> _atlases;   // the last one is being filled
    int _missingRows = 0;
    Done _done;
};

}   // namespace tp
