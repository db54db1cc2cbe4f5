#include "game/minigames/rounds/Backdrop.h"

#include "engine/render/Canvas.h"
#include "engine/sprites/Sprite.h"
#include "engine/textures/SpriteFrames.h"
#include "game/particles/polygons/LibPoly.h"

using namespace engine;

namespace ministory2::backdrop {

namespace {

constexpr float kRadius = 8, kSamples = 8, kPercent = 50;

}   // namespace

void capture() {
    const Canvas* canvas = Canvas::ofScene();
    if (!canvas) return;

    // This sprite stands on its head, and so does the texture of a blur: together they are upright.
    Sprite* shot = Sprite::fromTexture(canvas->getTexture());
    shot->setPosition(shot->getContentSize().toVec() / 2);
    if (const Sprite* blurred = LibPoly::blurSimple(shot, kRadius, kSamples, kPercent))
        spriteFrames().put(kFrameName, SpriteFrame::whole(blurred->getTexture()));
}

void forget() {
    spriteFrames().remove(kFrameName);
}

}   // namespace ministory2::backdrop
