#include "game/match3/Classes/tiles/LayeredTileObj.h"

#include "engine/actions/act.h"
#include "engine/sprites/Sprite.h"
#include "game/match3/Classes/pieces/Shows.h"

using namespace engine;

void LayeredTileObj::showLayers(int layers) {
    if (!_sprite) {
        lieAt(20);
        _sprite = shows::put(Sprite::create(), this);
    }
    _layers = layers;
    _sprite->setSpriteFrame(frameOf(layers));
}

bool LayeredTileObj::beat() {
    shows::sound("Play_sound_die_tile_petice");
    if (--_layers > 0)
        showLayers(_layers);
    else
        run(act::sequence(act::scaleTo(0.25f, 0), act::removeSelf()));
    lostLayer(_layers);
    return _layers == 0;
}
