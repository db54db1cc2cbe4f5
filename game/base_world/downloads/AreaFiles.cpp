/*
 * Brings downloaded archives into the map's folder by way of a temporary one, and makes the engine
 * drop what it has cached of replaced files. install only touches the disk; forgetOlder, which
 * changes the engine's caches, is a separate call that takes the names install returned.
 */
#include "game/base_world/downloads/AreaFiles.h"

#include "engine/base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/FileCache.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

namespace bworld::areafiles {

std::string folder() {
    return engine::files().getWritablePath() + "Res_Map";
}

std::string archiveFolder() {
    return engine::files().getWritablePath() + "Res_Map_Tmp";
}

std::vector<std::string> install(const std::string& url, const std::string& password) {
    engine::Files& files = engine::files();
    // The archive must already lie in archiveFolder() under the last part of its url: for one
    // ending in "/a1.zip" that is "a1.zip", unpacked into the folder "a1" beside it.
    const std::string archive = engine::paths::fileOf(url);
    const std::string unpacked = archiveFolder() + "/" + engine::paths::withoutEnding(archive);
    if (!files.createFolder(unpacked) || !files.createFolder(folder())) return {};   // not every packer lists folders
    if (!CorvaneTool::getInstance()->unCompress((archiveFolder() + "/" + archive).c_str(), password)) return {};

    std::vector<std::string> names;
    for (const std::string& path : files.list(unpacked)) {
        if (path.ends_with('/')) {
            engine::log("map downloads: %s is a folder and stays out", path.c_str());
            continue;
        }
        names.push_back(engine::paths::fileOf(path));
        // A failed move ends the whole install with an empty answer; files moved before it stay in
        // the map's folder.
        if (!files.rename(path, folder() + "/" + names.back())) return {};
    }
    if (!engine::disk::sync(folder())) return {};   // before anybody notes down that they are here
    return names;
}

void forgetOlder(const std::vector<std::string>& names) {
    ++engine::filesVersion;
    for (const std::string& name : names) {
        // A .plist stands for a sheet of sprite frames and an image for a texture, so each goes
        // out of its own cache; other endings need only the new version number.
        if (name.ends_with(".plist")) engine::spriteFrames().removeSheet(name);
        if (name.ends_with(".png") || name.ends_with(".webp")) engine::textures().remove(name);
    }
}

}   // namespace bworld::areafiles
