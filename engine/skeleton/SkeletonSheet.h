#pragma once

#include "engine/base/Ref.h"
#include "engine/math/Rect.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where the parts of a jointed figure lie in its pictures. It holds no texture itself, so pictures can be let go while
// sheets stay known.
class SkeletonSheet : public Ref {
public:
    struct Region {
        std::string name;
        int page = 0;
        Rect rect;             // the area in the page, also for a turned region
        bool turned = false;   // stored 90° clockwise
        Vec2 offset;           // of the cut-out's middle from the untrimmed picture's, y up
        Size untrimmed;

        Size uprightSize() const { return turned ? Size(rect.size.height, rect.size.width) : rect.size; }
    };

    // From an ".atlas" file, parsed once. Null when it is missing or no sheet; a later call tries again.
    static SkeletonSheet* load(const std::string& file);
    static SkeletonSheet* parse(std::string_view text, const std::string& file);

    const std::string& getFile() const { return _file; }
    const std::vector<std::string>& getPages() const { return _pages; }   // the pictures' names
    const std::vector<Region>& getRegions() const { return _regions; }
    const Region* find(std::string_view name) const;

private:
    std::string _file;
    std::vector<std::string> _pages;
    std::vector<Region> _regions;
    std::map<std::string, size_t, std::less<>> _byName;
};

}   // namespace engine
