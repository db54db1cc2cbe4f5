#pragma once

#include "game/match3/Classes/pieces/GameCandy.h"
#include "game/match3/Classes/pieces/Shows.h"

#include <array>

// A blocker that each hit takes a layer from, until it is gone. Its data is the number of layers left.
class LayeredCandy : public GameCandy {
protected:
    struct Layers {
        const char* hitScene;
        std::array<const char*, 3> hits;   // its timelines when none, one and more layers are left
        const char* sound;
    };
    static constexpr std::array kCountedHits{"impact1_0", "impact2_1", "impact3_2"};

    explicit LayeredCandy(const Layers& layers) : _layers(layers) {}

    void beatSelf() override;
    void showDeadEfx() override;
    // Both by default: the look plays "init_N", and its cell takes no hit for a moment; the usual end.
    virtual void lostLayer();
    virtual void lostLastLayer() { die({}); }

    void showLook(const std::string& file) { _look = shows::put(shows::ownScene(file), this); }
    void showLayers() { _look->playAnim(shows::named("init_", _data)); }

    static constexpr int kMostLayers = 3;
    shows::Scene* _look = nullptr;   // a child

private:
    Layers _layers;
};
