#pragma once

#include "game/proto/ZyrFile.pb.h"
#include "samples/compiler/Names.h"
#include "samples/compiler/Source.h"

#include <map>
#include <string>

namespace samples {

struct CompiledScene {
    ZyreamInfo::ZyrFile file;
    std::map<std::string, std::string> trees;   // of its script, by file name
};

// What other scenes may ask of this one. Its parts must be in place.
SceneNames namesOfScene(const Value& source);

// Turns the source of a screen, pop-up or effect into the file that the game reads.
//
//   {"root": {"class": "QxLayer", "children": [
//      {"class": "QxSprite", "key": "sun", "displayFrame": "sun.png", "position": ["50%", 240]}]},
//    "sequences": {"rise": {"length": 1, "sun.position": [[0, [50, -80]], [1, [50, 240]]]}},
//    "play": "rise", "script": {…}}
//
// "key" is the name by which scripts and buttons know a node, "member" that by which game code does, and "id" one
// that only sequences use. All else in a node is a property.
CompiledScene compileScene(const std::string& name, const Value& source, const Names& names);

}   // namespace samples
