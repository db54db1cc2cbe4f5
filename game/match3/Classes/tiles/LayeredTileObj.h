#pragma once

#include "game/match3/Classes/tiles/TileObj.h"

#include <string>

namespace engine {
class Sprite;
}

// Lies under the pieces in one or two layers. Each piece that dies on it takes one away.
class LayeredTileObj : public TileObj {
public:
    int getTileObjData() const override { return _layers; }
    bool beat() override;

protected:
    void showLayers(int layers);
    virtual std::string frameOf(int layers) const = 0;
    virtual void lostLayer(int left) = 0;

private:
    int _layers = 0;
    engine::Sprite* _sprite = nullptr;   // a child
};
