#include "game/texture_merge/NameSets.h"

using engine::Json;

namespace tp {

void unite(NameSet& into, const NameSet& from) {
    into.insert(from.begin(), from.end());
}

PlistFrames getPlistFrames(const SceneFrames& scenes) {
    PlistFrames all;
    NameSet wholeSheets;
    for (const auto& [scene, frames] : scenes) {
        unite(all, frames);
        for (const auto& [plist, names] : frames)
            if (names.empty() && !plist.empty()) wholeSheets.insert(plist);
    }
    for (const std::string& plist : wholeSheets) all[plist].clear();
    return all;
}

Json toJson(const NameSet& names) {
    return Json::List(names.begin(), names.end());
}

NameSet readNameSet(const Json& list) {
    NameSet names;
    for (const Json& name : list.toList()) names.insert(name.toText());
    return names;
}

PlistFrames readPlistFrames(const Json& object) {
    PlistFrames frames;
    for (const auto& [plist, names] : object.toObject())
        if (names.isList()) frames[plist] = readNameSet(names);
    return frames;
}

SceneFrames readSceneFrames(const Json& object) {
    SceneFrames scenes;
    for (const auto& [scene, frames] : object.toObject()) scenes[scene] = readPlistFrames(frames);
    return scenes;
}

}   // namespace tp
