#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// Only sets a jointed figure up: what it plays is the timeline's business.
class SkeletonAnimationLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpineSkel(engine::Node* node, engine::Node* parent, const std::string& name,
                                   const std::string& file, ZYRReader* reader) override;
    void onHandlePropTypeSpineAtlas(engine::Node* node, engine::Node* parent, const std::string& name,
                                    const std::string& file, ZYRReader* reader) override;
    void onHandlePropTypeSkelFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                   const SkeletonFrame& frame, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
};

}   // namespace zyream
