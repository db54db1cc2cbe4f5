/*
 * Turns a list of sprites into pages by trying page sizes on a fresh MaxRects bin until all that
 * is left fits or the limit is reached. Each call of fillPage takes the sprites it places out of
 * `_remaining`, and layOut repeats it until none is left. Positions, turning and page sizes follow
 * from the bin's rectangles, shifted by the padding.
 */
#include "game/texture_merge/packer/Layout.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numeric>
#include <utility>

namespace pkr {

namespace {

using rbp::RectSize;
using Placements = std::vector<rbp::MaxRects::Placement>;

constexpr int kLongestSide = 16384;

// Keeps references to the sprites and the settings, so both must outlive it. The indices in
// `_remaining` count for `_sprites` and `_sizes` alike.
class Packer {
public:
    Packer(const std::vector<Sprite>& sprites, const PackCfg& cfg) :
        _sprites(sprites), _cfg(cfg), _remaining(sprites.size()) {
        std::iota(_remaining.begin(), _remaining.end(), 0);
        for (const Sprite& sprite : sprites)
            _sizes.push_back({sprite.region.width + cfg.padding, sprite.region.height + cfg.padding});
        const bool hasLimit = cfg.maxWidth > 0 && cfg.maxHeight > 0;
        _isFixed = hasLimit && !cfg.sizeIsMaximum;
        _limit = hasLimit ? RectSize{cfg.maxWidth, cfg.maxHeight} : RectSize{kLongestSide, kLongestSide};
    }

    bool isDone() const { return _remaining.empty(); }

    Page fillPage() {
        RectSize size = _isFixed ? _limit : initialSize();
        while (true) {
            // Each attempt works on a copy, because insert erases what it places: a size that
            // proves too small leaves `_remaining` as it was.
            std::vector<size_t> left = _remaining;
            // The bin lacks the page's left and upper padding. With padding 2 a side of 256 gives
            // a bin of 254, in which a sprite 60 wide takes 62 and begins at 2 on the page.
            rbp::MaxRects bin(size.width - _cfg.padding, size.height - _cfg.padding, _cfg.allowRotation);
            const Placements placements = bin.insert(_cfg.mode, _sizes, left);
            // At the limit enlarge returns false: the page keeps what it got, and the rest waits
            // for the next call.
            if (!left.empty() && enlarge(size)) continue;
            _remaining = std::move(left);
            return makePage(size, placements);
        }
    }

private:
    RectSize initialSize() const {
        double area = 0;
        // Three rectangles of 62 by 62 make 11532, whose root rounds up to 108 and then to a side
        // of 128. A smaller limit cuts that down, even to a side that is no power of two.
        for (const size_t index : _remaining) area += double(_sizes[index].width) * _sizes[index].height;
        const int side = int(std::bit_ceil(unsigned(std::min<double>(std::ceil(std::sqrt(area)), kLongestSide))));
        return {std::min(side, _limit.width), std::min(side, _limit.height)};
    }

    // The shorter side first.
    bool enlarge(RectSize& size) const {
        // Equal sides widen first: 128x128 becomes 256x128, then 256x256.
        const bool canWiden = size.width < _limit.width, canHeighten = size.height < _limit.height;
        if (canHeighten && (size.height < size.width || !canWiden))
            size.height = std::min(2 * size.height, _limit.height);
        else if (canWiden)
            size.width = std::min(2 * size.width, _limit.width);
        return canWiden || canHeighten;
    }

    // Each rectangle brings the padding of its right and lower side; the first one lies in the bin's corner.
    Page makePage(RectSize size, const Placements& placements) const {
        Page page;
        for (const auto& [index, rect] : placements) {
            Sprite& sprite = page.sprites.emplace_back(_sprites[index]);
            sprite.x = rect.x + _cfg.padding;
            sprite.y = rect.y + _cfg.padding;
            // A square has the same rectangle either way and counts as not turned.
            sprite.rotated = rect.width != _sizes[index].width;
            page.width = std::max(page.width, rect.right() + _cfg.padding);
            page.height = std::max(page.height, rect.bottom() + _cfg.padding);
        }
        if (_isFixed || _cfg.keepPageSize) {
            page.width = size.width;
            page.height = size.height;
        }
        return page;
    }

    const std::vector<Sprite>& _sprites;
    const PackCfg& _cfg;
    std::vector<size_t> _remaining;
    std::vector<RectSize> _sizes;
    RectSize _limit;
    bool _isFixed = false;
};

}   // namespace

std::optional<rbp::Rule> pack_mode(std::string_view name) {
    constexpr std::pair<std::string_view, rbp::Rule> kModes[] = {
        {"auto", rbp::Rule::bottomLeft},        {"short-side", rbp::Rule::shortSide},
        {"long-side", rbp::Rule::longSide},     {"best-area", rbp::Rule::bestArea},
        {"bottom-left", rbp::Rule::bottomLeft}, {"contact-point", rbp::Rule::contactPoint},
    };
    for (const auto& [mode, rule] : kModes)
        if (mode == name) return rule;
    return std::nullopt;
}

std::vector<Page> layOut(const std::vector<Sprite>& sprites, const PackCfg& cfg) {
    std::vector<Page> pages;
    for (Packer packer(sprites, cfg); !packer.isDone();) {
        pages.push_back(packer.fillPage());
        // If an empty page of the largest size takes nothing, no later one will, and the loop
        // would never end. The pages made before are given up too.
        if (pages.back().sprites.empty()) return {};
    }
    return pages;
}

}   // namespace pkr
