#include "game/texture_merge/NameSets.h"

using engine::Json;

namespace tp {

void unite(NameSet& into, const NameSet& from) {
    into.insert(from.begin(), from.end());
}

void unite(PlistFrames& into, const PlistFrames& from) {
    for (const auto& [plist, names] : from) {
        const auto [known, isNew] = into.try_emplace(plist, names);
        if (isNew) continue;
        const bool isWhole = !plist.empty() && (names.empty() || known->second.empty());
        if (isWhole)
            known->second.clear();
        else
            unite(known->second, names);
    }
}

void unite(SceneFrames& into, const SceneFrames& from) {
    for (const auto& [scene, frames] : from) unite(into[scene], frames);
}

PlistFrames getPlistFrames(const SceneFrames& scenes) {
    PlistFrames all;
    for (const auto& [scene, frames] : scenes) unite(all, frames);
    return all;
}

Json toJson(const NameSet& names) {
    return Json::List(names.begin(), names.end());
}

std::vector<std::string> json2VecString(const Json& list) {
    std::vector<std::string> texts;
    for (const Json& text : list.toList()) texts.push_back(text.toText());
    return texts;
}

NameSet readNameSet(const Json& list) {
    const std::vector<std::string> names = json2VecString(list);
    return {names.begin(), names.end()};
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
