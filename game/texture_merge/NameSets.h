#pragma once

#include "engine/base/Json.h"
#include "engine/textures/SpriteFrames.h"

#include <map>
#include <string>
#include <vector>

// Who shows which pictures. All in order, so that atlases come out alike in every run.
namespace tp {

using NameSet = engine::SpriteFrames::Sheets;
// Frames by their sheet; under "" picture files that belong to none. A sheet without names stands for all its frames,
// so nobody has to read it for them.
using PlistFrames = std::map<std::string, NameSet>;
// The same by the scene file that shows them; under "" those that belong to none.
using SceneFrames = std::map<std::string, PlistFrames>;

// Adds all of `from`. A whole sheet stays whole, whatever frames of it are added.
void unite(NameSet& into, const NameSet& from);
void unite(PlistFrames& into, const PlistFrames& from);
void unite(SceneFrames& into, const SceneFrames& from);

PlistFrames getPlistFrames(const SceneFrames& scenes);

// A set is a list of texts, a map an object. What has another form is passed over.
engine::Json toJson(const NameSet& names);
template <class Inner> engine::Json toJson(const std::map<std::string, Inner>& map) {
    engine::Json::Object members;
    for (const auto& [key, inner] : map) members.emplace(key, toJson(inner));
    return members;
}
std::vector<std::string> json2VecString(const engine::Json& list);   // in its order, with repeats
NameSet readNameSet(const engine::Json& list);
PlistFrames readPlistFrames(const engine::Json& object);
SceneFrames readSceneFrames(const engine::Json& object);

}   // namespace tp
