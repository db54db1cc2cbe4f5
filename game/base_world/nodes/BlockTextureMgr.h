#pragma once

#include "engine/base/Life.h"
#include "engine/base/Single.h"

#include <string>
#include <unordered_map>

namespace bworld {

enum class ImgTextureState { unknown = 0, loading = 1, loaded = 2 };

// Knows which textures of the map's figures are there or on their way. A missing file counts as loaded: nobody waits
// for it.
class BlockTextureMgr : public engine::Singleton<BlockTextureMgr> {
public:
    // Both do nothing for one that is loaded or on its way.
    void loadImage(const std::string& name);
    void loadImageAsync(const std::string& name);   // the frames of a sheet of its name come with it
    bool isLoadedForImage(const std::string& name) const { return _getImgState(name) == ImgTextureState::loaded; }

    // Frees the texture, unless somebody still shows it.
    void removeTextureForImage(const std::string& name);

private:
    ImgTextureState _getImgState(const std::string& name) const;

    std::unordered_map<std::string, ImgTextureState> _states;
    engine::Life _life;
};

}   // namespace bworld
