#pragma once

#include "samples/compiler/Source.h"

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace samples {

// What other files can know about a scene: its nodes by key, and its sequences, numbered in file order.
struct SceneNames {
    struct Node {
        std::string className;
        std::string file;   // the scene that it stands for, if any
    };

    std::map<std::string, Node> nodes;
    std::vector<std::string> sequences;

    int sequence(std::string_view name) const;   // -1 for none
    int sequence(const Value& name) const;       // throws when there is none
};

// Everything that a source may refer to by name. It is gathered before any scene is compiled, so that a
// wrong name is found where it stands.
struct Names {
    std::map<std::string, std::string> sheets;             // the ".plist" of each frame; "" for a picture of its own
    std::map<std::string, SceneNames> scenes;              // by name without extension
    std::map<std::string, std::set<std::string>> events;   // of each sound bank, by its name without ".bnk"
    std::set<std::string> files;                           // all that lies in the output folder
    std::set<std::string> texts;                           // keys of the game's texts
    std::set<std::string> videoPages;                      // of "ad.json"

    // Each gives what it looks up, or throws at the place of the name.
    const std::string& sheetOf(const Value& frame) const;
    const std::string& file(const Value& name) const;
    const SceneNames& scene(const Value& name) const;   // with or without extension
    const std::string& soundEvent(const Value& event, const Value& bank) const;
};

}   // namespace samples
