#include "game/match3/Classes/M3GVar.h"

#include "engine/files/Files.h"

void M3GVar::reset() {
    _lvId = _levelType = _userGroup = _passLv = _gameOverCount = 0;
    _isMiniGame = _captureScreen = false;
    _useZipFloor = true;
    _tileMapScale = 1;
    _boostCandyFreeArray.clear();
    _lyGame = nullptr;
    _IG_TileMap = nullptr;
}

std::string M3GVar::variantFile(const std::string& name, const std::string& ending) {
    const std::string variant = name + std::to_string(_levelType) + ending;
    return engine::files().exists(variant) ? variant : name + ending;
}
