#pragma once

namespace engine {
class SkeletonNode;
}

#include <string>

namespace samples {

// Plays everything that a skeleton can do, frame by frame, and records it for figures that need no skeleton.
// ZyrSpineBakeManage has the animations then, under this file name.
//
// A slot without any picture is a mark for others. It stays in the file as a point on its bone.
void bake(engine::SkeletonNode* skeleton, const std::string& fileName);

}   // namespace samples
