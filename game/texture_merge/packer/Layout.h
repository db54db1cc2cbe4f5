#pragma once

#include "game/texture_merge/packer/PackCfg.h"
#include "game/texture_merge/packer/Sprite.h"

#include <optional>
#include <string_view>
#include <vector>

namespace pkr {

// "auto", "short-side", "long-side", "best-area", "bottom-left" or "contact-point"; none for other names.
std::optional<rbp::Rule> pack_mode(std::string_view name);

// Gives each sprite its place on a page. A page begins as the smallest square that could hold all that is left, and
// doubles side by side until that fits or it may grow no more. Empty when a sprite fits no page.
std::vector<Page> layOut(const std::vector<Sprite>& sprites, const PackCfg& cfg);

}   // namespace pkr
