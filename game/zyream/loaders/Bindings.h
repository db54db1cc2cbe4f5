#pragma once

#include "game/zyream/loaders/Records.h"
#include "game/zyream/reader/ZYRReader.h"

#include <string>

namespace zyream {

// The function that a file's name stands for: the target itself is asked first, then the reader's resolver.
// Null when neither knows it.
template <class Member>
Member resolve(Member (ZYRSelectorResolver::*question)(engine::Ref*, const std::string&), engine::Ref* target,
               const std::string& name, const ZYRReader* reader) {
    Member member = nullptr;
    if (auto* own = dynamic_cast<ZYRSelectorResolver*>(target)) member = (own->*question)(target, name);
    ZYRSelectorResolver* other = reader->getZYRSelectorResolver();
    if (!member && other) member = (other->*question)(target, name);
    return member;
}

}   // namespace zyream
