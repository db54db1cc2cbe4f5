#pragma once

#include "engine/base/RefPtr.h"
#include "engine/skeleton/SkeletonData.h"

#include <map>
#include <string>
#include <utility>

namespace engine {

// What was parsed, for as long as the engine runs. Never a failed read: the file may still arrive.
struct SkeletonFiles {
    std::map<std::string, RefPtr<SkeletonSheet>> sheets;
    std::map<std::pair<std::string, SkeletonSheet*>, RefPtr<SkeletonData>> skeletons;
};

}   // namespace engine
