#include "game/app/textures/PlistScaleHandler.h"

#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/textures/Textures.h"
#include "game/texture_merge/TPUtils.h"
#include "game/zyr_utils/tools/SaveFiles.h"

#include <utility>

using engine::files;
using engine::paths::sheetOfPicture;
using engine::paths::withoutEnding;

namespace {

constexpr const char* kRecord = "pv_texture_scale_data.dat";

std::string folder() {
    return files().getWritablePath() + "Scale_Plist/";
}

}   // namespace

PlistScaleHandler::PlistScaleHandler(std::string configFile) : _configFile(std::move(configFile)) {}

void PlistScaleHandler::_initData() {
    if (std::exchange(_isLoaded, true)) return;
    _config = engine::Json::parse(files().text(_configFile));
    zyrutils::protobufLoad(kRecord, _record);
}

std::vector<std::string> PlistScaleHandler::_getScalePlists() const {
    std::vector<std::string> textures;
    const auto& made = _record.texturescalemd5s();
    for (const auto& [texture, checksum] : _config.toObject()) {
        const auto copy = made.find(texture);
        const bool isMade = copy != made.end() && copy->second == checksum.toText();
        if (!isMade || !files().exists(folder() + sheetOfPicture(texture))) textures.push_back(texture);
    }
    return textures;
}

void PlistScaleHandler::_removeUselessPlist(const std::string& texture) const {
    const std::string name = folder() + withoutEnding(sheetOfPicture(texture));   // of the copy's picture, too
    for (const char* kind : {".plist", ".webp", ".png"}) {
        if (files().exists(name + kind)) files().removeFile(name + kind);
    }
}

void PlistScaleHandler::checkCleanPlistScaleSaveDir() {
    files().createFolder(folder());
    files().addSearchPath(folder(), true);   // in front of the packaged sheets, or no copy would ever be seen
    _initData();
    for (const std::string& texture : _getScalePlists()) _removeUselessPlist(texture);
    auto& made = *_record.mutable_texturescalemd5s();
    for (auto copy = made.begin(); copy != made.end();) {
        if (_config.has(copy->first)) {
            ++copy;
            continue;
        }
        _removeUselessPlist(copy->first);
        copy = made.erase(copy);
    }
    _saveTextureScaleData();
}

void PlistScaleHandler::checkPlistScale(const float& scale) {
    _initData();
    for (const std::string& texture : _getScalePlists()) _scalePlistAsync(texture, scale);
}

void PlistScaleHandler::_scalePlistAsync(const std::string& texture, float scale) {
    _removeUselessPlist(texture);
    const auto done = _life.guard([this, texture] {
        (*_record.mutable_texturescalemd5s())[texture] = _config[texture].toText();
        _saveTextureScaleData();
        // From now on the sheet comes with the copy. A large picture that was loaded beforehand would never be used.
        engine::textures().removeUnused({texture});
    });
    tp::TPUtils::getInstance()->scalePlistAndWebpAsync(texture, sheetOfPicture(texture), scale, done, folder());
}

void PlistScaleHandler::removePlistScaleSaveDir() {
    const bool hasCopies = files().isFolder(folder());
    if (hasCopies) files().removeFolder(folder());
    if (!hasCopies && !files().exists(files().getWritablePath() + kRecord)) return;
    _record.Clear();
    _saveTextureScaleData();
}

void PlistScaleHandler::_saveTextureScaleData() const {
    zyrutils::protobufSave(kRecord, _record);
}
