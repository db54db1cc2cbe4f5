#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// Only sets a jointed figure up: what it plays is the timeline's business.
class SkeletonAnimationLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpineSkel(const Property& property, const std::string& file) override;
    void onHandlePropTypeSpineAtlas(const Property& property, const std::string& file) override;
    void onHandlePropTypeSkelFrame(const Property& property, const SkeletonFrame& frame) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
};

}   // namespace zyream
