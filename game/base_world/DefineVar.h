#pragma once

namespace bworld::DefineVar {

// Whether the sheets that an area of the map shows are merged into atlases of its own.
inline bool UseMergeTextureFeature = true;

}   // namespace bworld::DefineVar
