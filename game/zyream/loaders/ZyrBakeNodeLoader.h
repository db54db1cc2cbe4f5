#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// Baked figures move from the moment they are made.
// Their library plugs in `LoaderFor<ZyrBakeNode, ZyrBakeNodeLoader>`.
class ZyrBakeNodeLoader : public NodeLoader {
public:
    engine::Node* loadNode(engine::Node* parent, ZYRReader* reader) override;

protected:
    void onHandlePropTypeTexture(engine::Node* node, engine::Node* parent, const std::string& name,
                                 engine::Texture* texture, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
    void onHandlePropTypeBakeDataFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const std::string& file, ZYRReader* reader) override;
    void onHandlePropTypeBakeAnimation(engine::Node* node, engine::Node* parent, const std::string& name,
                                       const std::string& animation, float startTime, bool loop,
                                       ZYRReader* reader) override;
};

}   // namespace zyream
