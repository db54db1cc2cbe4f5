#include "game/merge6/Classes/merge6/entry/ProController.h"

#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/textures/SpriteFrames.h"
#include "engine/textures/Textures.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr std::string_view kSheet = ".plist";

bool has(const std::string& line, std::string_view ending) {
    return line.find(ending) != line.npos;
}

}   // namespace

void ProController::preloadResourcesWithLoading(const std::string& fileName, bool,
                                                const std::function<void(float)>& onProgress) {
    std::string text = files().text(fileName);
    std::vector<std::string> lines = engine::split(text, "\n");
    _lineCount = int(lines.size());
    int done = 0;
    for (std::string& line : lines) {
        if (line.ends_with('\r')) line.pop_back();
        preload(line);
        ++done;
        if (onProgress) onProgress(float(done) / float(lines.size()));
    }
}

void ProController::preload(const std::string& line) {
    const auto preloadSound = [this](const std::string& file) {
        audio().preload(file);
        ++_loadedCount;
    };
    const auto preloadPicture = [this](const std::string& file) {
        textures().addImageAsync(file, _life.guard([this](Texture* texture) { plistImageAsyncCallback(texture); }));
    };
    if (has(line, ".mp3#")) return preloadSound(line.substr(0, line.size() - 1));
    if (has(line, ".mp3")) return preloadSound(line);
    if (has(line, kSheet)) {
        if (std::find(_plistFiles.begin(), _plistFiles.end(), line) == _plistFiles.end()) _plistFiles.push_back(line);
        std::string picture = line;
        return preloadPicture(picture.replace(line.find(kSheet), kSheet.size(), ".webp"));
    }
    if (has(line, ".png") || has(line, ".webp")) return preloadPicture(line);
    log("error,error,error,preload config file have error!!!!!");
}

void ProController::plistImageAsyncCallback(Texture* texture) {
    if (texture) ++_loadedCount;
}

void ProController::plistImageAsyncCallbackForAllPlistFile() {
    for (const std::string& sheet : _plistFiles) spriteFrames().addSheet(sheet);
}
