#pragma once

#include "engine/base/Single.h"
#include "engine/nodes/Node.h"
#include "engine/textures/SpriteFrames.h"

#include <map>
#include <string>
#include <vector>

namespace engine {
class Sprite;
}

namespace zyream {

class ZYRAnimationManager;

class ZYRBatchNodeListener {
public:
    virtual ~ZYRBatchNodeListener() = default;
    virtual void onListener(const engine::SpriteFrames::Sheets& merged) = 0;
};

// Tells loaded scenes that the atlases of a file were merged anew. Listeners aren't kept: they take themselves off.
class ZYRBatchNodeManager : public engine::Singleton<ZYRBatchNodeManager> {
public:
    void addListener(const std::string& file, ZYRBatchNodeListener* listener);
    void removeListener(const std::string& file, ZYRBatchNodeListener* listener);
    void removeListener(ZYRBatchNodeListener* listener);   // from all files
    // `merged`: the atlases' sheets, if they are known. Listeners may come and go meanwhile.
    void dispatchEvent(const std::string& file, const engine::SpriteFrames::Sheets& merged = {});

private:
    std::map<std::string, std::vector<ZYRBatchNodeListener*>, std::less<>> _listeners;
};

// Rides in the batch-node slot of a batch file's root. When atlases were merged, it looks all pictures of the tree up
// again by their frames' names; trees of other batch files inside it have riders of their own.
class ZYRBatchNode : public engine::Ref, public ZYRBatchNodeListener {
public:
    // `plists`: the sheets that the file was read from. `merged`: those to look in after a merge; empty for any.
    static ZYRBatchNode* create(engine::Node* root, ZYRAnimationManager* manager,
                                const engine::SpriteFrames::Sheets& plists, const engine::SpriteFrames::Sheets& merged);
    ~ZYRBatchNode() override;

    void onListener(const engine::SpriteFrames::Sheets& merged) override;
    void mergeFinish() { onListener({}); }   // in the sheets that it knows

private:
    bool areMine(const engine::SpriteFrames::Sheets& merged) const;
    void refreshTree(engine::Node* node);
    void refresh(engine::Node* node);
    bool refreshFrame(engine::Sprite* sprite);

    engine::WeakPtr<engine::Node> _root;
    engine::WeakPtr<ZYRAnimationManager> _manager;
    engine::SpriteFrames::Sheets _plists, _merged;
    std::string _file;
};

}   // namespace zyream
