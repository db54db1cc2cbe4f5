#pragma once

#include "game/texture_merge/packer/PackCfg.h"

// A small file beside an area's atlases, with a checksum of the sheets and pictures that they were made of. An update
// of the game may draw a picture anew and keep its name; only this tells. Both read all those files: for workers.
namespace tp {

void writeSourceStamp(const pkr::PackCfg& cfg);
bool matchesSourceStamp(const pkr::PackCfg& cfg);   // false without one

}   // namespace tp
