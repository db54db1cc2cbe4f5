#pragma once

#include "samples/compiler/Source.h"

namespace samples {

// Replaces each node with a "use" by that part, with the node's own properties laid over the part's and its
// children after the part's. Parts may use other parts.
Value withParts(const Value& node, const Value& parts);

}   // namespace samples
