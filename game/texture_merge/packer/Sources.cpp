/*
 * Gathers the sprites to pack from sheets and loose pictures, and lists the files they come from.
 * collectSprites reads the frames of each sheet, then adds the loose pictures, trimmed if wanted,
 * and at last settles names that occur more than once. Of a sheet's picture just the path is noted
 * here, while loose pictures are decoded for their size and clear borders. Sheets or pictures that
 * can't be found are passed over, but a loose picture that can't be decoded fails the whole
 * collection.
 */
#include "game/texture_merge/packer/Sources.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/math/Rect.h"
#include "game/texture_merge/SheetFiles.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

using namespace engine;

namespace pkr {

namespace {

// No picture is bigger; damaged sheets may say anything.
constexpr float kLongestSide = 16384;

// Negative numbers and NaN fail the comparison and give 0. The upper bound keeps the conversion to
// int within its range.
int toPixels(float number) {
    return number > 0 ? int(std::min(number, kLongestSide)) : 0;
}

// --- Frames of sheets ---

struct FrameKeys {
    const char *rect, *offset, *sourceSize, *rotated;
};
constexpr FrameKeys kKeys{"textureRect", "spriteOffset", "spriteSourceSize", "textureRotated"};
constexpr FrameKeys kOlderKeys{"frame", "offset", "sourceSize", "rotated"};

Sprite readFrame(const Value& frame, float sheetRatio) {
    // One key decides for all: a frame without `textureRect` is read with the older names
    // throughout.
    const FrameKeys& keys = frame[kKeys.rect].isNone() ? kOlderKeys : kKeys;
    const Rect rect = parseRect(frame[keys.rect].toText());
    const Size untrimmed = parseSize(frame[keys.sourceSize].toText());
    const float ownRatio = frame["scaleRatio"].toFloat();

    Sprite sprite;
    sprite.aliases = frame["aliases"].toList();
    sprite.offset = parseVec2(frame[keys.offset].toText());
    sprite.sourceSize = {toPixels(untrimmed.width), toPixels(untrimmed.height)};
    // The frame's own ratio goes first, as describePage writes one where it differs from the
    // sheet's.
    sprite.scaleRatio = ownRatio > 0 ? ownRatio : sheetRatio;
    sprite.region = {toPixels(rect.left()), toPixels(rect.bottom()), toPixels(rect.size.width),
                     toPixels(rect.size.height)};
    sprite.srcRotated = frame[keys.rotated].toBool();
    // Sheets give the upright size, but `region` is the area in the picture: a turned frame of
    // 30x50 covers 50x30 there.
    if (sprite.srcRotated) std::swap(sprite.region.width, sprite.region.height);
    return sprite;
}

// For all that is read of the sheet: the scaler may put a smaller copy in front at any moment, and the rectangles of
// one don't fit the picture of the other. A sheet that is stored under another name has its neighbours where it is
// asked for.
std::string locate(const std::string& plist) {
    const std::string path = files().fullPath(plist);
    // Asked for "ui/a.plist", a result "/res/ui/a.plist" is returned in full, while one that ends
    // otherwise gives back "ui/a.plist". Empty means not found.
    return path.empty() || path.ends_with(plist) ? path : plist;
}

std::string findPicture(const std::string& plist, const Value& metadata) {
    const std::string path = files().beside(plist, metadata["realTextureFileName"].toText());
    return path.empty() ? tp::getExistTextureFullPathOfPlistName(plist) : path;
}

void addFramesOfSheet(const ImagesInPlist& wanted, std::vector<Sprite>& sprites) {
    const std::string plist = locate(wanted.plist);
    if (plist.empty()) return;
    const Value sheet = plist::read(plist);
    const std::string picture = findPicture(plist, sheet["metadata"]);
    if (picture.empty()) return;
    const float sheetRatio = sheet["metadata"]["scaleRatio"].toFloat();

    const auto add = [&](const std::string& name, const Value& frame) {
        Sprite sprite = readFrame(frame, sheetRatio > 0 ? sheetRatio : 1);
        sprite.name = name;
        sprite.path = picture;
        // A frame without area has nothing to copy and is left out.
        if (sprite.region.width > 0 && sprite.region.height > 0) sprites.push_back(std::move(sprite));
    };
    for (const std::string& name : wanted.names) add(name, sheet["frames"][name]);
    if (wanted.names.empty())
        for (const auto& [name, frame] : sheet["frames"].toDict()) add(name, frame);
}

// --- Loose pictures ---

bool addLoosePicture(const std::string& name, bool trims, std::vector<Sprite>& sprites) {
    const std::string path = files().fullPath(name);
    // A missing file is no failure, unlike one that can't be decoded.
    if (path.empty()) return true;
    const images::Decoded picture = images::decode(files().bytes(path));
    if (!picture.error.empty()) {
        log("Atlases: %s can't be read: %s", path.c_str(), picture.error.c_str());
        return false;
    }
    Sprite& sprite = sprites.emplace_back();
    sprite.name = paths::fileOf(name);
    sprite.path = path;
    sprite.sourceSize = {picture.width, picture.height};
    // The whole picture at first, and it stays so if trim finds no alpha channel.
    sprite.region = {0, 0, picture.width, picture.height};
    if (trims) trim(picture, sprite);
    return true;
}

// Rows or columns, both ends included.
struct Span {
    // A new span is empty with length 0, so the first line included becomes both of its ends.
    int first = 0, last = -1;

    int length() const { return last - first + 1; }
    void include(int line) {
        *this = length() > 0 ? Span{std::min(first, line), std::max(last, line)} : Span{line, line};
    }
};

// With the margin, and as odd or even as the whole: so the offset of its middle is a whole number.
Span widened(Span span, int whole) {
    span = {std::max(span.first - 1, 0), std::min(span.last + 1, whole - 1)};
    if (span.length() % 2 == whole % 2) return span;
    return span.first > 0 ? Span{span.first - 1, span.last} : Span{span.first, span.last + 1};
}

// --- All of them ---

void keepEachNameOnce(std::vector<Sprite>& sprites) {
    std::map<std::string, std::pair<std::string, rbp::Rect>> pictures;   // by name
    std::set<std::string> ambiguous;
    // The first sprite of each name stays, and exact repeats go. If a later one has another
    // picture or region, the name is ambiguous and the second pass drops the kept one too, which
    // can be known only when all have been seen.
    std::erase_if(sprites, [&](const Sprite& sprite) {
        const auto picture = std::pair(sprite.path, sprite.region);
        const auto [known, isNew] = pictures.emplace(sprite.name, picture);
        if (known->second != picture) ambiguous.insert(sprite.name);
        return !isNew;
    });
    std::erase_if(sprites, [&](const Sprite& sprite) { return ambiguous.contains(sprite.name); });
}

}   // namespace

std::optional<std::vector<Sprite>> collectSprites(const PackCfg& cfg) {
    std::vector<Sprite> sprites;
    for (const ImagesInPlist& wanted : cfg.plists) addFramesOfSheet(wanted, sprites);
    for (const std::string& name : cfg.images)
        if (!addLoosePicture(name, cfg.trim, sprites)) return std::nullopt;
    keepEachNameOnce(sprites);
    return sprites;
}

std::vector<std::string> getImagesFromDir(const std::string& folder) {
    std::vector<std::string> images = files().list(folder);
    std::erase_if(images, [](const std::string& path) {
        // Looking for the slash as well keeps a dot in a folder's name from being taken for the
        // start of the ending. Only lower case endings match.
        const std::string ending = path.substr(path.find_last_of("./") + 1);
        return ending != "webp" && ending != "png" && ending != "jpg";
    });
    return images;
}

std::vector<std::string> findSourceFiles(const PackCfg& cfg) {
    std::vector<std::string> sources = cfg.images;
    for (const ImagesInPlist& wanted : cfg.plists) {
        // Goes through locate and findPicture as addFramesOfSheet does, so both name the same
        // files.
        const std::string plist = locate(wanted.plist);
        if (plist.empty()) continue;
        sources.push_back(plist);
        sources.push_back(findPicture(plist, Value(plist::read(plist))["metadata"]));
    }
    std::erase_if(sources, [](const std::string& file) { return !files().exists(file); });
    return sources;
}

void trim(const images::Decoded& picture, Sprite& sprite) {
    if (!picture.alpha) return;
    Span columns, rows;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            // The fourth byte is alpha; a pixel that shows even faintly counts as content.
            if (picture.pixels[(size_t(y) * picture.width + x) * 4 + 3] == 0) continue;
            columns.include(x);
            rows.include(y);
        }
    }
    // A wholly clear picture keeps one pixel, so that the sprite still has an area and remains in
    // the sheet.
    if (rows.length() == 0) {
        sprite.region = {0, 0, 1, 1};
        return;
    }
    columns = widened(columns, picture.width);
    rows = widened(rows, picture.height);
    sprite.region = {columns.first, rows.first, columns.length(), rows.length()};
    // The distance from the middle of the picture to that of the region, with y upwards. Columns 1
    // to 6 of 10 give (1 + 6 + 1 - 10) / 2 = -1, and the same rows give (10 - 1 - 1 - 6) / 2 = 1.
    // The halves are whole because widened matched odd and even.
    sprite.offset = Vec2(float(columns.first + columns.last + 1 - picture.width),
                         float(picture.height - 1 - rows.first - rows.last)) /
                    2;
}

}   // namespace pkr
