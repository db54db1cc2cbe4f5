#include "game/app/textures/TextureUnloadHandler.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>
#include <vector>

using engine::Json;
using engine::spriteFrames;
using engine::textures;

namespace {

std::vector<std::string> frameNamesOf(const std::string& sheet) {
    std::vector<std::string> names;
    const engine::Dict file = engine::plist::read(sheet);
    const auto frames = file.find("frames");
    if (frames == file.end()) return names;
    for (const auto& [name, frame] : frames->second.toDict()) names.push_back(name);
    return names;
}

// Each frame holds its texture, and the caches hold each of them once.
bool isOnlyCached(const engine::Texture* texture, const std::string& sheet) {
    const auto frames = frameNamesOf(sheet);
    return texture->getReferenceCount() <= 1 + int(frames.size()) &&
           std::ranges::all_of(frames, [&](const std::string& name) {
               const engine::SpriteFrame* frame = spriteFrames().find(name, {sheet});
               return !frame || frame->getReferenceCount() == 1;
           });
}

}   // namespace

void TextureUnloadHandler::unloadTexture(const std::string& configFile) {
    const Json list = Json::parse(engine::files().text(configFile));
    if (!list.has("img") || !list.has("plist") || !list.has("atlas")) return;
    _unloadImg(list["img"]);
    _unloadPlist(list["plist"]);
    _unloadImg(list["atlas"]);
}

void TextureUnloadHandler::_unloadImg(const Json& names) {
    for (const Json& name : names.toList()) {
        const engine::Texture* texture = textures().find(name.toText());
        if (texture && texture->getReferenceCount() == 1) textures().remove(name.toText());
    }
}

void TextureUnloadHandler::_unloadPlist(const Json& names) {
    for (const Json& name : names.toList()) {
        const engine::Texture* texture = textures().find(name.toText());
        if (!texture) continue;
        const std::string sheet = engine::paths::sheetOfPicture(name.toText());
        if (!isOnlyCached(texture, sheet)) continue;
        spriteFrames().removeSheet(sheet);
        textures().remove(name.toText());
    }
}
