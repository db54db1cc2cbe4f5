#include "samples/compiler/Silhouette.h"

#include "samples/compiler/media/Media.h"
#include "samples/compiler/media/Recipe.h"

#include <algorithm>
#include <map>
#include <memory>
#include <ranges>

namespace samples {

namespace {

constexpr int kSolid = 160;   // alpha
constexpr int kRowStep = 8;   // finer than a finger

// Above 0 when the way from a over b to c bends left.
long turn(Point a, Point b, Point c) {
    return long(b.x - a.x) * (c.y - a.y) - long(b.y - a.y) * (c.x - a.x);
}

void addHalfHull(Outline& hull, std::ranges::range auto&& sorted) {
    const size_t start = hull.size();
    for (const Point point : sorted) {
        while (hull.size() >= start + 2 && turn(hull[hull.size() - 2], hull.back(), point) <= 0) hull.pop_back();
        hull.push_back(point);
    }
    hull.pop_back();   // the other half begins with it
}

const Value& recipeOf(const Value& pictures, const Value& frame) {
    for (const auto& [name, sheet] : pictures.members()) {
        if (const Value* recipe = sheet.isObject() ? sheet.find(frame.asText()) : nullptr) return *recipe;
    }
    frame.fail("there is no picture \"" + frame.asText() + "\"");
}

}   // namespace

Silhouette silhouetteOf(const Picture& picture) {
    std::vector<Point> rim;
    for (int y = 0; y < picture.height(); y += kRowStep) {
        const uint8_t* row = picture.row(picture.height() - 1 - y);
        int left = 0, right = picture.width() - 1;
        while (left <= right && row[left * 4 + 3] < kSolid) ++left;
        while (left <= right && row[right * 4 + 3] < kSolid) --right;
        if (left <= right) rim.insert(rim.end(), {{left, y}, {right + 1, y}});
    }
    return {picture.width(), picture.height(), convexHull(std::move(rim))};
}

Silhouettes silhouettesOf(const Modules& modules) {
    const std::shared_ptr<Workshop> workshop(
        new Workshop{Emoji(MediaFolders().fonts + "/noto/NotoColorEmoji.ttf"), Shapes(modules.files("shapes"))});
    return [pictures = modules.joined("pictures.json"), workshop,
            drawn = std::map<std::string, Silhouette>()](const Value& frame) mutable {
        if (!drawn.contains(frame.asText()))
            drawn[frame.asText()] =
                silhouetteOf(drawRecipe(readRecipe(recipeOf(pictures, frame), *workshop), *workshop));
        return drawn.at(frame.asText());
    };
}

Outline convexHull(std::vector<Point> points) {
    if (points.size() < 3) return {};
    std::ranges::sort(points);
    Outline hull;
    addHalfHull(hull, points);
    addHalfHull(hull, std::views::reverse(points));
    return hull;
}

bool isInside(Point point, const Outline& hull) {
    for (size_t i = 0; i < hull.size(); ++i) {
        if (turn(hull[i], hull[(i + 1) % hull.size()], point) < 0) return false;
    }
    return !hull.empty();
}

}   // namespace samples
