#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// What labels of all fonts share: text, translation, blending.
class LabelLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                   engine::BlendFunc blend, ZYRReader* reader) override;
    void onHandlePropTypeText(engine::Node* node, engine::Node* parent, const std::string& name,
                              const std::string& text, ZYRReader* reader) override;
    void onHandlePropTypeLocalization(engine::Node* node, engine::Node* parent, const std::string& name,
                                      const engine::LocalizationModel& model, ZYRReader* reader) override;
};

class LabelBMFontLoader : public LabelLoader {
protected:
    void onHandlePropTypeFntFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                 const std::string& file, ZYRReader* reader) override;
};

class LabelTTFLoader : public LabelLoader {
protected:
    void onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                 const std::string& font, ZYRReader* reader) override;
    void onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                                    ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
    void onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name, engine::Size size,
                              ZYRReader* reader) override;
};

}   // namespace zyream
