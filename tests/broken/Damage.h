#pragma once

#include "engine/base/Bytes.h"

#include <random>
#include <vector>

// Does to a file what disks, networks and mischief do: turned bits, cuts, repeated parts, numbers out of all measure.
engine::Bytes damaged(const std::vector<engine::Bytes>& samples, std::mt19937& chance);
