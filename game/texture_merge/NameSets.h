#pragma once

#include "engine/base/Json.h"
#include "engine/textures/SpriteFrames.h"

#include <map>
#include <string>

// Who shows which pictures. All in order, so that atlases come out alike in every run.
namespace tp {

using NameSet = engine::SpriteFrames::Sheets;
// Frames by their sheet; under "" picture files that belong to none. A sheet without names stands for all its frames,
// so nobody has to read it for them.
using PlistFrames = std::map<std::string, NameSet>;
// The same by the scene file that shows them; under "" those that belong to none.
using SceneFrames = std::map<std::string, PlistFrames>;

// Adds all of `from`.
void unite(NameSet& into, const NameSet& from);
template <class Inner> void unite(std::map<std::string, Inner>& into, const std::map<std::string, Inner>& from) {
    for (const auto& [key, inner] : from) unite(into[key], inner);
}

PlistFrames getPlistFrames(const SceneFrames& scenes);

// A set is a list of texts, a map an object. What has another form is passed over.
engine::Json toJson(const NameSet& names);
template <class Inner> engine::Json toJson(const std::map<std::string, Inner>& map) {
    engine::Json::Object members;
    for (const auto& [key, inner] : map) members.emplace(key, toJson(inner));
    return members;
}
NameSet readNameSet(const engine::Json& list);
PlistFrames readPlistFrames(const engine::Json& object);
SceneFrames readSceneFrames(const engine::Json& object);

}   // namespace tp
