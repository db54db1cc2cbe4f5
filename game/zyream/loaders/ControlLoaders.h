#pragma once

#include "game/zyream/loaders/NodeLoader.h"
#include "game/zyream/nodes/ZYRNodeButton.h"

namespace zyream {

class MenuItemImageLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlock(engine::Node* node, engine::Node* parent, const std::string& name,
                               const BlockData* block, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
};

// The base of the loaders of everything that can be pressed.
class ControlLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override = 0;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeBlockControl(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const BlockControlData* block, ZYRReader* reader) override;
};

// Names end in the state that they are for: "|1" normal, "|2" pressed, "|3" disabled.
class ControlButtonLoader : public ControlLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                const std::string& text, ZYRReader* reader) override;
    void onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                 const std::string& font, ZYRReader* reader) override;
    void onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                                    ZYRReader* reader) override;
    void onHandlePropTypePoint(engine::Node* node, engine::Node* parent, const std::string& name, engine::Vec2 point,
                               ZYRReader* reader) override;
    void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name, engine::Size size,
                              ZYRReader* reader) override;
    void onHandlePropTypeSpriteFrame(engine::Node* node, engine::Node* parent, const std::string& name,
                                     engine::SpriteFrame* frame, ZYRReader* reader) override;
    void onHandlePropTypeColor3(engine::Node* node, engine::Node* parent, const std::string& name, engine::Color3 color,
                                ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeLocalization(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const engine::LocalizationModel& model, ZYRReader* reader) override;
};

class ZYRNodeButtonLoader : public ControlLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name, engine::Size size,
                              ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
};

}   // namespace zyream
