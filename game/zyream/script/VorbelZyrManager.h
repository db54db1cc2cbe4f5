#pragma once

#include "engine/base/Containers.h"
#include "engine/nodes/Node.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace zyream {

// The scripts of one scene file: which tree answers which trigger, and what the trees can reach.
class VorbelZyrManager : public engine::Ref {
public:
    // --- Filled by the reader, in this order ---
    void setZYRAnimationManager(ZYRAnimationManager* manager) { _animationManager = manager; }
    ZYRAnimationManager* getZYRAnimationManager() const { return _animationManager; }

    // "btn", "msg" or "func" → trigger → tree file.
    using TreeMap = std::map<std::string, std::map<std::string, std::string>>;
    void setTreeMap(TreeMap trees) { _treeMap = std::move(trees); }
    const TreeMap& getTreeMap() const { return _treeMap; }

    // Those that react to this file's buttons too, each with the path under which it knows this file: the files that
    // embed it, and last itself under "".
    using Owners = std::vector<std::pair<std::string, engine::WeakPtr<VorbelZyrManager>>>;
    void setOwners(Owners owners) { _owners = std::move(owners); }
    const Owners& getOwners() const { return _owners; }

    // Not kept.
    void setRootNode(engine::Node* node) { _root = node; }
    engine::Node* getRootNode() const { return _root; }

    // A node with a script name; scripts know it by its key.
    bool onAssignZYRVorbelZyrManagerVorbelName(engine::Ref* target, const std::string& name, const std::string& key,
                                               engine::Node* node) {
        _namedNodes[key] = node;
        return false;
    }
    // The scripts of an embedded file, under a path of node keys: "outer::inner".
    bool onAssignZYRVorbelZyrManagerVorbelPath(engine::Ref* owner, const std::string& path, VorbelZyrManager* manager) {
        _subManagers.set(path, manager);
        return true;
    }
    // When the whole file is read; only for files that have scripts.
    void parseTreeMapAndStartUpdate() {}

    engine::Node* namedNode(const std::string& key) const {
        const auto found = _namedNodes.find(key);
        return found == _namedNodes.end() ? nullptr : found->second.get();
    }
    VorbelZyrManager* subManager(const std::string& path) const { return _subManagers.find(path); }

private:
    engine::RefPtr<ZYRAnimationManager> _animationManager;
    engine::WeakPtr<engine::Node> _root;
    TreeMap _treeMap;
    Owners _owners;
    std::map<std::string, engine::WeakPtr<engine::Node>> _namedNodes;
    engine::RefMap<std::string, VorbelZyrManager> _subManagers;
};

}   // namespace zyream
