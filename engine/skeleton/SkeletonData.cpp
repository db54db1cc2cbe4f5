/*
 * Hands out parsed skeletons by file and answers lookups in them. Loading resolves the path, asks
 * a shared cache and parses the text only when the cache has nothing. Bones, slots, skins and
 * animations are searched by name from front to back, so the first of equal names wins, while a
 * skin's attachments are found by binary search.
 */
#include "engine/skeleton/SkeletonData.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonFiles.h"

#include <algorithm>

namespace engine {

namespace {
template <class List> int indexOf(const List& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const auto& item) { return item.name == name; });
    return found == list.end() ? -1 : int(found - list.begin());
}

template <class List> const typename List::value_type* findNamed(const List& list, std::string_view name) {
    const int index = indexOf(list, name);
    return index < 0 ? nullptr : &list[size_t(index)];
}
}   // namespace

SkeletonData* SkeletonData::load(const std::string& file, SkeletonSheet* sheet) {
    const std::string path = files().fullPath(file);
    if (path.empty() || !sheet) {
        log("%s %s", file.c_str(), sheet ? "is missing" : "has no sheet");
        return nullptr;
    }
    auto& known = *Single<SkeletonFiles>::get()->skeletons;
    // The sheet is half of the key: the same file with another sheet is parsed into data of its
    // own.
    if (const auto found = known.find({path, sheet}); found != known.end()) return found->second;
    SkeletonData* data = parse(files().text(path), path, sheet);
    if (data) known[{path, sheet}] = data;
    return data;
}

// Needs the attachments sorted by slot, then name. Among (0, 2), (1, 0) and (1, 3), a search for
// (1, 1) lands on (1, 3), which the last test turns into null.
const SkeletonData::Attachment* SkeletonData::Skin::find(int slot, int name) const {
    const auto found =
        std::lower_bound(attachments.begin(), attachments.end(), std::pair(slot, name),
                         [](const Attachment& a, const auto& key) { return std::pair(a.slot, a.name) < key; });
    return found != attachments.end() && found->slot == slot && found->name == name ? &*found : nullptr;
}

const SkeletonData::Animation* SkeletonData::findAnimation(std::string_view name) const {
    return findNamed(_animations, name);
}

const SkeletonData::Skin* SkeletonData::findSkin(std::string_view name) const {
    return findNamed(_skins, name);
}

int SkeletonData::findBone(std::string_view name) const {
    return indexOf(_bones, name);
}

int SkeletonData::findSlot(std::string_view name) const {
    return indexOf(_slots, name);
}

}   // namespace engine
