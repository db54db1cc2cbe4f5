/*
 * Hands texts on to CorvaneTool's encrypt() and returns what it gives.
 */
#include "game/corvane_sdk/CorVaneClass/Statistics/GameToolNet.h"

#include "game/corvane_sdk/CorVaneClass/Tool/CorvaneTool.h"

std::string GameToolNet::encrypt(const std::string& text) {
    return CorvaneTool::getInstance()->encrypt(text);
}
