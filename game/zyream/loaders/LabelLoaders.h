/*
 * Declares the label loaders: a common base that creates the node, and a subclass for each way of
 * naming a font.
 */
#pragma once

#include "game/zyream/loaders/NodeLoader.h"

namespace zyream {

// What labels of all fonts share: text, translation, blending.
class LabelLoader : public NodeLoader {
protected:
    // The subclasses inherit this, and their casts to Label rest on it.
    engine::Node* createNode(engine::Node* parent, ZYRReader* reader) override;
    void onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) override;
    void onHandlePropTypeText(const Property& property, const std::string& text) override;
    void onHandlePropTypeLocalization(const Property& property, const engine::LocalizationModel& model) override;
};

// Adds the file of a bitmap font to what LabelLoader sets.
class LabelBMFontLoader : public LabelLoader {
protected:
    void onHandlePropTypeFntFile(const Property& property, const std::string& file) override;
};

// Adds what a label with a named font needs: the name, the size, the alignment and the dimensions.
class LabelTTFLoader : public LabelLoader {
protected:
    void onHandlePropTypeFontTTF(const Property& property, const std::string& font) override;
    void onHandlePropTypeFloatScale(const Property& property, float value) override;
    void onHandlePropTypeIntegerLabeled(const Property& property, int value) override;
    void onHandlePropTypeSize(const Property& property, engine::Size size) override;
};

}   // namespace zyream
