/*
 * Copies packed pages into textures, spread over frames. A timer runs step(), which fills the
 * newest texture strip by strip, then begins the next page, and finishes when no page is left.
 * While _missingRows is above 0, the last atlas is incomplete. An empty list of pages ends like a
 * failure, with no atlases.
 */
#include "game/texture_merge/areas/AtlasUpload.h"

#include "engine/schedule/Scheduler.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace tp {

namespace {
constexpr int kPixelsPerFrame = 128 * 1024;
}

AtlasUpload::~AtlasUpload() {
    scheduler().cancelAll(this);
}

void AtlasUpload::start(std::vector<pkr::PackedPage> pages, Done done) {
    _pages = std::move(pages);
    _done = std::move(done);
    scheduler().every(this, "upload", 0, [this](float) { step(); });
}

void AtlasUpload::step() {
    if (_missingRows > 0)
        uploadStrip();
    else if (_atlases.size() < _pages.size())
        beginPage();
    else
        finish(std::move(_atlases));
}

void AtlasUpload::beginPage() {
    pkr::PackedPage& page = _pages[_atlases.size()];
    const int width = page.pixels.width, height = page.pixels.height;
    Texture* texture = Texture::fromPixels(nullptr, width, height, Size(float(width), float(height)), true);
    if (!texture) return finish({});
    texture->setPath(page.imagePath);
    _atlases.push_back({page.plistPath, page.plistData, texture});
    _missingRows = height;
}

void AtlasUpload::uploadStrip() {
    const pkr::Pixels& pixels = _pages[_atlases.size() - 1].pixels;
    const int top = pixels.height - _missingRows;
    // A page 2048 wide gets 64 rows a frame, so 2048 rows take 32 frames. A page wider than the
    // limit still gets one row.
    const int rows = std::clamp(kPixelsPerFrame / pixels.width, 1, _missingRows);
    _atlases.back().texture->update(0, top, pixels.width, rows, &pixels.bytes[size_t(top) * pixels.width * 4]);
    _missingRows -= rows;
}

void AtlasUpload::finish(std::vector<Atlas> atlases) {
    // The timer and the lists are cleared before the callback runs, because it may call start()
    // again.
    scheduler().cancelAll(this);
    _atlases.clear();
    std::vector<pkr::PackedPage> pages = std::exchange(_pages, {});
    std::exchange(_done, {})(std::move(atlases));
    pkr::discard(std::move(pages));   // last, for the atlases share their property lists
}

}   // namespace tp
