#include "samples/compiler/media/Sheet.h"

#include <algorithm>
#include <optional>
#include <sstream>

namespace samples {

namespace {

constexpr int kLargest = 2048;
constexpr int kMargin = 2;   // on each side of a frame

// The free room of a sheet, seen as a skyline: for each stretch of it, how high it is built up.
class Skyline {
public:
    explicit Skyline(int width) : _width(width), _steps{{0, 0, width}} {}

    // The lowest, then leftmost place for a rectangle.
    std::optional<Area> place(int width, int height) {
        std::optional<Area> best;
        for (size_t i = 0; i < _steps.size(); ++i) {
            int x = _steps[i].x;
            if (x + width > _width) break;
            int y = 0;
            for (size_t j = i; j < _steps.size() && _steps[j].x < x + width; ++j) y = std::max(y, _steps[j].y);
            if (y + height <= kLargest && (!best || y + height < best->y + best->height))
                best = Area{x, y, width, height};
        }
        if (best) build(*best);
        return best;
    }

private:
    struct Step {
        int x, y, width;
    };

    void build(const Area& block) {
        std::vector<Step> steps;
        int end = block.x + block.width;
        for (const Step& step : _steps) {
            int stepEnd = step.x + step.width;
            if (step.x < block.x) steps.push_back({step.x, step.y, std::min(stepEnd, block.x) - step.x});
            if (step.x <= block.x && stepEnd > block.x) steps.push_back({block.x, block.y + block.height, block.width});
            if (stepEnd > end) steps.push_back({std::max(step.x, end), step.y, stepEnd - std::max(step.x, end)});
        }
        _steps = std::move(steps);
    }

    int _width;
    std::vector<Step> _steps;
};

// Room for one cut picture, and all the frames that show it.
struct Block {
    Picture picture;
    std::vector<Frame> frames;
};

// One stretch of the visible part along one side. A soft edge keeps an empty pixel beside it, and the middle
// of what is left never lies half a pixel from that of the picture, for the game reads whole offsets.
void widen(int& start, int& length, int whole) {
    int end = std::min(whole, start + length + 1);
    start = std::max(0, start - 1);
    length = end - start;
    if ((whole - length) % 2 == 0) return;
    if (start > 0) --start;
    ++length;
}

Area areaToKeep(const Picture& picture) {
    Area area = picture.visible();
    if (area.empty()) area = {picture.width() / 2, picture.height() / 2, 1, 1};
    widen(area.x, area.width, picture.width());
    widen(area.y, area.height, picture.height());
    return area;
}

std::vector<Block> cutBlocks(const std::vector<NamedPicture>& pictures) {
    std::vector<Block> blocks;
    for (const auto& [name, picture] : pictures) {
        Frame frame{name, {}, areaToKeep(picture), picture.width(), picture.height()};
        Picture cut = picture.cut(frame.visible);
        auto same = std::find_if(blocks.begin(), blocks.end(), [&](const Block& b) { return b.picture == cut; });
        if (same == blocks.end()) same = blocks.insert(blocks.end(), {std::move(cut), {}});
        same->frames.push_back(std::move(frame));
    }
    std::stable_sort(blocks.begin(), blocks.end(),
                     [](const Block& a, const Block& b) { return a.picture.height() > b.picture.height(); });
    return blocks;
}

// The narrowest sheet that holds everything; else the largest, and the rest stays for the next.
int widthFor(const std::vector<Block>& blocks) {
    for (int width = 64; width < kLargest; width *= 2) {
        Skyline skyline(width);
        bool fits = std::all_of(blocks.begin(), blocks.end(), [&](const Block& block) {
            auto place = skyline.place(block.picture.width() + 2 * kMargin, block.picture.height() + 2 * kMargin);
            return place && place->y + place->height <= 2 * width;
        });
        if (fits) return width;
    }
    return kLargest;
}

// Where a picture is filled up to its border, the border goes on in the margin: stretched or turned, it would
// else get a pale seam.
void layWithMargin(Picture& sheet, const Picture& picture, int x, int y) {
    int width = picture.width(), height = picture.height();
    sheet.lay(picture.cut({0, 0, width, 1}), x, y - 1);
    sheet.lay(picture.cut({0, height - 1, width, 1}), x, y + height);
    sheet.lay(picture.cut({0, 0, 1, height}), x - 1, y);
    sheet.lay(picture.cut({width - 1, 0, 1, height}), x + width, y);
    sheet.lay(picture, x, y);
}

void add(std::ostringstream& text, const char* key, int a, int b) {
    text << "\t\t\t<key>" << key << "</key>\n\t\t\t<string>{" << a << "," << b << "}</string>\n";
}

std::string escaped(const std::string& text) {
    std::string result;
    for (char c : text) result += c == '&' ? "&amp;" : c == '<' ? "&lt;" : std::string(1, c);
    return result;
}

}   // namespace

std::vector<Sheet> packSheets(const std::vector<NamedPicture>& pictures) {
    std::vector<Sheet> sheets;
    auto blocks = cutBlocks(pictures);
    while (!blocks.empty()) {
        int width = widthFor(blocks), height = 0;
        Skyline skyline(width);
        std::vector<Block> placed, left;
        std::vector<Area> places;
        for (Block& block : blocks) {
            auto place = skyline.place(block.picture.width() + 2 * kMargin, block.picture.height() + 2 * kMargin);
            if (!place) {
                left.push_back(std::move(block));
                continue;
            }
            height = std::max(height, place->y + place->height);
            places.push_back({place->x + kMargin, place->y + kMargin, block.picture.width(), block.picture.height()});
            placed.push_back(std::move(block));
        }
        Sheet& sheet = sheets.emplace_back(Sheet{Picture(width, (height + 3) / 4 * 4), {}});
        for (size_t i = 0; i < placed.size(); ++i) {
            layWithMargin(sheet.picture, placed[i].picture, places[i].x, places[i].y);
            for (Frame& frame : placed[i].frames) {
                frame.place = places[i];
                sheet.frames.push_back(std::move(frame));
            }
        }
        std::sort(sheet.frames.begin(), sheet.frames.end(),
                  [](const Frame& a, const Frame& b) { return a.name < b.name; });
        blocks = std::move(left);
    }
    return sheets;
}

std::string describeSheet(const Sheet& sheet, const std::string& image) {
    std::ostringstream text;
    text << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n"
            "<plist version=\"1.0\">\n<dict>\n\t<key>frames</key>\n\t<dict>\n";
    for (const Frame& frame : sheet.frames) {
        const Area &place = frame.place, &seen = frame.visible;
        text << "\t\t<key>" << escaped(frame.name) << "</key>\n\t\t<dict>\n\t\t\t<key>aliases</key>\n\t\t\t<array/>\n";
        add(text, "spriteOffset", seen.x + (seen.width - frame.width) / 2, (frame.height - seen.height) / 2 - seen.y);
        add(text, "spriteSize", seen.width, seen.height);
        add(text, "spriteSourceSize", frame.width, frame.height);
        text << "\t\t\t<key>textureRect</key>\n\t\t\t<string>{{" << place.x << "," << place.y << "},{" << place.width
             << "," << place.height << "}}</string>\n\t\t\t<key>textureRotated</key>\n\t\t\t<false/>\n\t\t</dict>\n";
    }
    text << "\t</dict>\n\t<key>metadata</key>\n\t<dict>\n\t\t<key>format</key>\n\t\t<integer>3</integer>\n";
    for (const char* key : {"realTextureFileName", "textureFileName"})
        text << "\t\t<key>" << key << "</key>\n\t\t<string>" << escaped(image) << "</string>\n";
    text << "\t\t<key>pixelFormat</key>\n\t\t<string>RGBA8888</string>\n"
            "\t\t<key>premultiplyAlpha</key>\n\t\t<false/>\n\t\t<key>size</key>\n\t\t<string>{"
         << sheet.picture.width() << "," << sheet.picture.height() << "}</string>\n\t</dict>\n</dict>\n</plist>\n";
    return text.str();
}

}   // namespace samples
