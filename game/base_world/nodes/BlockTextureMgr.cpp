#include "game/base_world/nodes/BlockTextureMgr.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

namespace bworld {

void BlockTextureMgr::loadImage(const std::string& name) {
    if (_getImgState(name) != ImgTextureState::unknown) return;
    _states[name] = ImgTextureState::loaded;
    if (engine::files().exists(name)) engine::textures().addImage(name);
}

void BlockTextureMgr::loadImageAsync(const std::string& name) {
    if (_getImgState(name) != ImgTextureState::unknown) return;
    if (!engine::files().exists(name)) return loadImage(name);
    _states[name] = ImgTextureState::loading;
    engine::textures().addImageAsync(name, _life.guard([this, name](engine::Texture* texture) {
        _states[name] = ImgTextureState::loaded;
        // It finds this picture, unless a smaller copy of both has arrived meanwhile.
        const std::string sheet = engine::paths::sheetOfPicture(name);
        if (texture && engine::files().exists(sheet)) engine::spriteFrames().addSheet(sheet);
    }));
}

void BlockTextureMgr::removeTextureForImage(const std::string& name) {
    if (!isLoadedForImage(name)) return;
    engine::textures().removeUnused({name});
    if (!engine::textures().find(name)) _states.erase(name);
}

ImgTextureState BlockTextureMgr::_getImgState(const std::string& name) const {
    const auto found = _states.find(name);
    return found == _states.end() ? ImgTextureState::unknown : found->second;
}

}   // namespace bworld
