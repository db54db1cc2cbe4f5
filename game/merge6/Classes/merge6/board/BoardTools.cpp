#include "game/merge6/Classes/merge6/board/BoardTools.h"

#include "engine/actions/act.h"
#include "engine/textures/SpriteFrames.h"
#include "game/merge6/Classes/merge6/scene/TarnixLoader.h"

#include <cstdio>

using namespace engine;

namespace board {

std::string timeText(int seconds) {
    char text[32];
    std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
    return text;
}

Sprite* picture(const std::string& name) {
    Sprite* sprite = Sprite::fromName(name);
    return sprite ? sprite : Sprite::create();
}

void stretch(Sprite* sprite, Size size) {
    const Size own = sprite->getContentSize();
    if (own.width > 0 && own.height > 0) sprite->setScale(size.width / own.width, size.height / own.height);
}

void showPicture(Sprite* sprite, const std::string& name) {
    if (sprite) sprite->setSpriteFrame(spriteFrames().findOrLoad(name));
}

TarnixLoader* loadLayer(std::string_view file) {
    return TarnixLoader::Layer(std::string(file));
}

float playOnce(Node* parent, int z, Vec2 place, std::string_view file, std::string_view timeline,
               const std::map<std::string, std::string>& pictures) {
    if (!parent) return 0;
    TarnixLoader* layer = loadLayer(file);
    if (!layer) return 0;
    for (const auto& [name, shown] : pictures) showPicture(layer->getSprite(name), shown);
    parent->add(layer, z);
    layer->setAnchorPoint({0.5f, 0.5f});
    layer->setPosition(parent->toLocal(place));
    layer->playAnim(std::string(timeline));
    const float seconds = layer->getAnimTime(std::string(timeline));
    layer->run(act::sequence(act::delay(seconds), act::removeSelf()));
    return seconds;
}

}   // namespace board
