#pragma once

#include "engine/base/Json.h"
#include "engine/base/Life.h"
#include "game/proto/TextureScaleData.pb.h"

#include <string>
#include <vector>

// Keeps smaller copies of large sprite sheets for devices with little memory.
//
// A packaged list names the sheets with their checksums. A record tells from which version each copy was made, so that
// a sheet is scaled once, and again when it has changed.
class PlistScaleHandler {
public:
    explicit PlistScaleHandler(std::string configFile);

    // Deletes copies of sheets that have changed or are no longer listed; from here on the others are used.
    void checkCleanPlistScaleSaveDir();
    void checkPlistScale(const float& scale);   // makes what is missing, in the background
    void removePlistScaleSaveDir();

private:
    void _initData();
    std::vector<std::string> _getScalePlists() const;   // textures whose copy is missing or old
    void _removeUselessPlist(const std::string& texture) const;
    void _scalePlistAsync(const std::string& texture, float scale);
    void _saveTextureScaleData() const;

    std::string _configFile;
    bool _isLoaded = false;
    engine::Json _config;   // texture → checksum
    pvtexturescaledataproto::TextureScaleData _record;
    engine::Life _life;
};
