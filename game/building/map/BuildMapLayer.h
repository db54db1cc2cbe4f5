#pragma once

#include "engine/nodes/Layer.h"

#include <map>
#include <string>

namespace bworld {
class BlockLayer;
}

namespace building {

// The home as the player sees it: the world's map on its ground, with the people who walk on it. A tap or a long press
// reaches the thing under the finger. It opens where the player left it.
class BuildMapLayer : public engine::Layer {
public:
    static BuildMapLayer* create();
    static BuildMapLayer* getInstance();   // the newest; null when there is none
    static void destoryInstance();

    bool init() override;
    ~BuildMapLayer() override;

    void addCharacter(const std::string& id, engine::Node* node);
    engine::Node* getCharacter(const std::string& id) const;   // null for who never came, or has gone
    void setMapTerrainVisible(bool visible);

    void onExit() override;

private:
    void _createMapTerrain();
    void listenToGestures();

    bworld::BlockLayer* _blockLayer = nullptr;   // a child
    engine::WeakPtr<engine::Node> _mapTerrain;
    std::map<std::string, engine::WeakPtr<engine::Node>> _characters;
};

}   // namespace building
