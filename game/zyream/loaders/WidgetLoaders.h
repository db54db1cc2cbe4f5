/*
 * Declares the loaders for controls that the player operates. A common base handles the property
 * they share, and the three concrete loaders add pictures, values and callbacks for their own
 * node. A handler that doesn't know a name calls the base version, so an override must keep that
 * call or inherited properties stop working.
 */
#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// Can't be used by itself: createNode is pure again, so a subclass has to say which node it makes.
class WidgetLoader : public NodeLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override = 0;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
};

class CheckBoxLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) override;
};

// Overrides the percent handler for two uses, the slider's position and switches stored as
// numbers.
class SliderLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) override;
    void onHandlePropTypePercent(const Property& property, int percent) override;
    void onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) override;
};

// Its node isn't a Widget, so inherited handlers must not assume one. The override for labeled
// integers takes "inputMode" and still passes "bright" up.
class EditBoxLoader : public WidgetLoader {
protected:
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeString(const Property& property, const std::string& text) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
    void onHandlePropTypeFontTTF(const Property& property, const std::string& font) override;
    void onHandlePropTypeCheck(const Property& property, bool check) override;
    void onHandlePropTypeFrameSet(const Property& property, const std::vector<FramePath>& frames) override;
    void onHandlePropTypeColor4(const Property& property, engine::Color4 color) override;
    void onHandlePropTypeFloatScale(const Property& property, float value) override;
    void onHandlePropTypeFloat(const Property& property, float value) override;
    void onHandlePropTypeInteger(const Property& property, int value) override;
    void onHandlePropTypeCallbacks(const Property& property, const CallbacksData* callback) override;
};

}   // namespace zyream
