#pragma once

#include "engine/nodes/Layer.h"
#include "game/corvane_sdk/CorVaneClass/CorvaneAd/HouseAd.h"
#include "game/zyream/loaders/LayerLoaders.h"

#include <vector>

namespace zyrutils {

// A row of the makers' other games, for the panels after a level. It fills itself when a scene file puts it there, and
// stays empty as long as there is nothing to advertise.
class CorvaneGameOverIconAdLayer : public engine::Layer {
public:
    bool init() override;
    void onEnter() override;

private:
    std::vector<HouseAd> _ads;
};

using CorvaneGameOverIconAdLayerLoader = zyream::LoaderFor<CorvaneGameOverIconAdLayer, zyream::LayerLoader>;

}   // namespace zyrutils
