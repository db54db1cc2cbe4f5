#pragma once

#include "samples/compiler/media/Picture.h"

#include <map>
#include <mutex>
#include <string>
#include <vector>

namespace samples {

// The drawn parts of the game's look: buttons, panels, shelves, stars.
//
// Each is an SVG template. Between braces stand sums of `w` and `h` (the wanted size in pixels), `s` (the
// smaller of both) and numbers, such as {w-12} or {h*0.5+4}, or a colour: {fill}, {light} and {dark}.
class Shapes {
public:
    explicit Shapes(const std::vector<std::string>& files);   // "plum.svg" is the shape "plum"

    bool has(const std::string& name) const { return _templates.contains(name); }
    Picture draw(const std::string& name, int width, int height, Color fill) const;   // any thread

    // Changes whenever any template does.
    const std::string& allTexts() const { return _allTexts; }

private:
    struct Template {
        std::string file, text;
    };
    static std::string fillIn(const Template& shape, int width, int height, Color fill);

    std::map<std::string, Template> _templates;
    std::string _allTexts;
    mutable std::mutex _lock;   // of _drawn: goods share a few boxes
    mutable std::map<std::string, Picture> _drawn;
};

}   // namespace samples
