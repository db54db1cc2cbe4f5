#pragma once

#include "engine/base/Single.h"
#include "engine/sprites/Sprite.h"

#include <map>
#include <string>

namespace bworld {

// Covers an area of the map whose files aren't here with a flat picture of it, and, while they are on their way, with a
// hint of the app's. The pictures end with the map.
class ScreenshotsDisplayManager : public engine::Singleton<ScreenshotsDisplayManager> {
public:
    // Nothing without a map, and for an area that names no picture. A second call only adds the hint.
    void showScreenshots(const std::string& area, bool withHint);
    void hideScreenshots(const std::string& area);

private:
    struct Placeholder {
        engine::WeakPtr<engine::Sprite> sprite;   // hidden until its picture has been read
        std::string file;
        bool wantsHint = false;
    };

    void onPictureRead(const std::string& area, engine::Sprite* sprite, engine::Texture* texture);

    std::map<std::string, Placeholder> _placeholders;
};

}   // namespace bworld
