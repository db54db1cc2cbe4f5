#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// Baked figures move from the moment they are made.
// Their library plugs in `LoaderFor<ZyrBakeNode, ZyrBakeNodeLoader>`.
class ZyrBakeNodeLoader : public NodeLoader {
public:
    engine::Node* loadNode(engine::Node* parent, ZYRReader* reader) override;

protected:
    void onHandlePropTypeTexture(const Property& property, engine::Texture* texture) override;
    void onHandlePropTypeSpriteFrame(const Property& property, engine::SpriteFrame* frame) override;
    void onHandlePropTypeBakeDataFile(const Property& property, const std::string& file) override;
    void onHandlePropTypeBakeAnimation(const Property& property, const ZyrBakeNodeFrame& frame) override;
};

}   // namespace zyream
