#include "game/corvane_sdk/CorVaneClass/Statistics/GameToolNet.h"

#include "engine/base/Single.h"
#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

GameToolNet* GameToolNet::getInstance() {
    return engine::Single<GameToolNet>::get();
}

std::string GameToolNet::encrypt(const std::string& text) {
    return CorvaneTool::getInstance()->encrypt(text);
}
