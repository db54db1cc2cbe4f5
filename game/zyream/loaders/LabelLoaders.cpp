/*
 * Makes labels and sets their text, font, size and alignment from a scene file. Both font loaders
 * use the Label that LabelLoader creates and differ just in the properties they add. A name that
 * isn't known climbs from the font loader over LabelLoader to NodeLoader.
 */
#include "game/zyream/loaders/LabelLoaders.h"

#include "engine/text/Label.h"
#include "game/zyream/reader/LocalizationMgr.h"

using namespace engine;

namespace zyream {

engine::Node* LabelLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Label::create();
}

void LabelLoader::onHandlePropTypeBlendFunc(const Property& property, engine::BlendFunc blend) {
    if (property.name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(property, blend);
    static_cast<Label*>(property.node)->setBlendFunc(blend);
}

void LabelLoader::onHandlePropTypeText(const Property& property, const std::string& text) {
    // Plain text and translation both end in setString, so the one that stands later in the file
    // is set last.
    if (property.name != "string") return NodeLoader::onHandlePropTypeText(property, text);
    static_cast<Label*>(property.node)->setString(text);
}

void LabelLoader::onHandlePropTypeLocalization(const Property& property, const engine::LocalizationModel& model) {
    if (property.name != "localization") return NodeLoader::onHandlePropTypeLocalization(property, model);
    auto* label = static_cast<Label*>(property.node);
    label->setLocalizationModel(model);
    // The model is kept on the label in either case; with localized false, the text from "string"
    // stays.
    if (model.localized) label->setString(LocalizationMgr::getInstance()->getString(model));
}

void LabelBMFontLoader::onHandlePropTypeFntFile(const Property& property, const std::string& file) {
    if (property.name != "fntFile") return LabelLoader::onHandlePropTypeFntFile(property, file);
    static_cast<Label*>(property.node)->setBitmapFont(file);
}

void LabelTTFLoader::onHandlePropTypeFontTTF(const Property& property, const std::string& font) {
    if (property.name != "fontName") return LabelLoader::onHandlePropTypeFontTTF(property, font);
    static_cast<Label*>(property.node)->setFontName(font);
}

void LabelTTFLoader::onHandlePropTypeFloatScale(const Property& property, float value) {
    if (property.name != "fontSize") return LabelLoader::onHandlePropTypeFloatScale(property, value);
    static_cast<Label*>(property.node)->setFontSize(value);
}

void LabelTTFLoader::onHandlePropTypeIntegerLabeled(const Property& property, int value) {
    // The number is cast to an enum below, so its range is checked first. A 3, say, is dropped:
    // the label keeps its alignment, and the property doesn't go on to the base class, since its
    // name was known.
    const bool isKnown = value >= 0 && value <= 2;   // near side, middle, far side
    if (property.name == "horizontalAlignment") {
        if (isKnown) static_cast<Label*>(property.node)->setHorizontalAlignment(HAlign(value));
    } else if (property.name == "verticalAlignment") {
        if (isKnown) static_cast<Label*>(property.node)->setVerticalAlignment(VAlign(value));
    } else {
        LabelLoader::onHandlePropTypeIntegerLabeled(property, value);
    }
}

void LabelTTFLoader::onHandlePropTypeSize(const Property& property, engine::Size size) {
    if (property.name != "dimensions") return LabelLoader::onHandlePropTypeSize(property, size);
    static_cast<Label*>(property.node)->setDimensions(size.width, size.height);
}

}   // namespace zyream
