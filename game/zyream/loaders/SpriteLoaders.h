#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

class SpriteLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
    void onHandlePropTypeFlip(engine::Node* node, engine::Node* parent, const std::string& name, Flip flip,
                              ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeMaterialBall(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const std::string& path, const std::map<std::string, float>& parameters,
                                      ZYRReader* reader) override;
};

class ZGFrameActionSpriteLoader : public SpriteLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                const std::string& text, ZYRReader* reader) override;
    void onHandlePropTypeByte(engine::Node* node, engine::Node* parent, const std::string& name, uint8_t value,
                              ZYRReader* reader) override;
};

class TiledPolygonSpriteLoader : public SpriteLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypePbVertsFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                     const std::string& file, ZYRReader* reader) override;
};

// Its pictures are placed by their lower left corner and sized by "preferedSize" alone.
class Scale9SpriteLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
    void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name, engine::Size size,
                              ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
};

class ProgressTimerLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
    void onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec2 point,
                               ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
};

}   // namespace zyream
