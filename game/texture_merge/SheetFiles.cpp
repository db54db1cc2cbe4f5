#include "game/texture_merge/SheetFiles.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"

using namespace engine;

namespace tp {

NameSet getSpriteFramesNamesFromPlistFile(const std::string& plist) {
    const Value sheet = plist::read(plist);
    NameSet names;
    for (const auto& [name, frame] : sheet["frames"].toDict()) names.insert(names.end(), name);
    return names;
}

std::string getExistTextureFullPathOfPlistName(const std::string& plist) {
    if (plist.empty()) return "";
    for (const char* ending : {".webp", ".png"})
        if (std::string path = files().fullPath(paths::withoutEnding(plist) + ending); !path.empty()) return path;
    if (!files().exists(plist)) return "";
    return files().beside(plist, Value(plist::read(plist))["metadata"]["textureFileName"].toText());
}

}   // namespace tp
