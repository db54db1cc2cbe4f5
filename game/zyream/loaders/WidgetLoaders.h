#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

class WidgetLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override = 0;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
};

class CheckBoxLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                  const std::vector<FramePath>& frames, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                   const CallbacksData* callback, ZYRReader* reader) override;
};

class SliderLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                  const std::vector<FramePath>& frames, ZYRReader* reader) override;
    void onHandlePropTypePercent(engine::Node* node, engine::Node* parent, const std::string& name, int percent,
                                 ZYRReader* reader) override;
    void onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                   const CallbacksData* callback, ZYRReader* reader) override;
};

class EditBoxLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeString(engine::Node* node, engine::Node* parent, const std::string& name,
                                const std::string& text, ZYRReader* reader) override;
    void onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                        ZYRReader* reader) override;
    void onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                 const std::string& font, ZYRReader* reader) override;
    void onHandlePropTypeCheck(engine::Node* node, engine::Node* parent, const std::string& name, bool check,
                               ZYRReader* reader) override;
    void onHandlePropTypeFrameSet(engine::Node* node, engine::Node* parent, const std::string& name,
                                  const std::vector<FramePath>& frames, ZYRReader* reader) override;
    void onHandlePropTypeColor4(engine::Node* node, engine::Node* parent, const std::string& name, engine::Color4 color,
                                ZYRReader* reader) override;
    void onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                                    ZYRReader* reader) override;
    void onHandlePropTypeFloat(engine::Node* node, engine::Node* parent, const std::string& name, float value,
                               ZYRReader* reader) override;
    void onHandlePropTypeInteger(engine::Node* node, engine::Node* parent, const std::string& name, int value,
                                 ZYRReader* reader) override;
    void onHandlePropTypeCallbacks(engine::Node* node, engine::Node* parent, const std::string& name,
                                   const CallbacksData* callback, ZYRReader* reader) override;
};

}   // namespace zyream
