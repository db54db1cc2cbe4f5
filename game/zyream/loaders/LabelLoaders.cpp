#include "game/zyream/loaders/LabelLoaders.h"

#include "engine/text/Label.h"
#include "game/zyream/reader/LocalizationMgr.h"

using namespace engine;

namespace zyream {

engine::Node* LabelLoader::createNode(engine::Node* parent, ZYRReader* reader) {
    return Label::create();
}

void LabelLoader::onHandlePropTypeBlendFunc(engine::Node* node, engine::Node* parent, const std::string& name,
                                            engine::BlendFunc blend, ZYRReader* reader) {
    if (name != "blendFunc") return NodeLoader::onHandlePropTypeBlendFunc(node, parent, name, blend, reader);
    static_cast<Label*>(node)->setBlendFunc(blend);
}

void LabelLoader::onHandlePropTypeText(engine::Node* node, engine::Node* parent, const std::string& name,
                                       const std::string& text, ZYRReader* reader) {
    if (name != "string") return NodeLoader::onHandlePropTypeText(node, parent, name, text, reader);
    static_cast<Label*>(node)->setString(text);
}

void LabelLoader::onHandlePropTypeLocalization(engine::Node* node, engine::Node* parent, const std::string& name,
                                               const engine::LocalizationModel& model, ZYRReader* reader) {
    if (name != "localization") return NodeLoader::onHandlePropTypeLocalization(node, parent, name, model, reader);
    auto* label = static_cast<Label*>(node);
    label->setLocalizationModel(model);
    if (model.localized) label->setString(LocalizationMgr::getInstance()->getString(model));
}

void LabelBMFontLoader::onHandlePropTypeFntFile(engine::Node* node, engine::Node* parent, const std::string& name,
                                                const std::string& file, ZYRReader* reader) {
    if (name != "fntFile") return LabelLoader::onHandlePropTypeFntFile(node, parent, name, file, reader);
    static_cast<Label*>(node)->setBitmapFont(file);
}

void LabelTTFLoader::onHandlePropTypeFontTTF(engine::Node* node, engine::Node* parent, const std::string& name,
                                             const std::string& font, ZYRReader* reader) {
    if (name != "fontName") return LabelLoader::onHandlePropTypeFontTTF(node, parent, name, font, reader);
    static_cast<Label*>(node)->setFontName(font);
}

void LabelTTFLoader::onHandlePropTypeFloatScale(engine::Node* node, engine::Node* parent, const std::string& name,
                                                float value, ZYRReader* reader) {
    if (name != "fontSize") return LabelLoader::onHandlePropTypeFloatScale(node, parent, name, value, reader);
    static_cast<Label*>(node)->setFontSize(value);
}

void LabelTTFLoader::onHandlePropTypeIntegerLabeled(engine::Node* node, engine::Node* parent, const std::string& name,
                                                    int value, ZYRReader* reader) {
    const bool isKnown = value >= 0 && value <= 2;   // near side, middle, far side
    if (name == "horizontalAlignment") {
        if (isKnown) static_cast<Label*>(node)->setHorizontalAlignment(HAlign(value));
    } else if (name == "verticalAlignment") {
        if (isKnown) static_cast<Label*>(node)->setVerticalAlignment(VAlign(value));
    } else {
        LabelLoader::onHandlePropTypeIntegerLabeled(node, parent, name, value, reader);
    }
}

void LabelTTFLoader::onHandlePropTypeSize(engine::Node* node, engine::Node* parent, const std::string& name,
                                          engine::Size size, ZYRReader* reader) {
    if (name != "dimensions") return LabelLoader::onHandlePropTypeSize(node, parent, name, size, reader);
    static_cast<Label*>(node)->setDimensions(size.width, size.height);
}

}   // namespace zyream
