#pragma once

#include "engine/base/RefPtr.h"
#include "engine/files/FileCache.h"
#include "engine/skeleton/SkeletonData.h"

#include <map>
#include <string>
#include <utility>

namespace engine {

// What was parsed. Never a failed read: the file may still arrive.
struct SkeletonFiles {
    FileCache<std::map<std::string, RefPtr<SkeletonSheet>>> sheets;
    FileCache<std::map<std::pair<std::string, SkeletonSheet*>, RefPtr<SkeletonData>>> skeletons;
};

}   // namespace engine
