/*
 * Keeps the named locks, with each key listed once at most.
 */
#include "game/match3/Classes/account/CtlGameInput.h"

void CtlGameInput::enableInput(bool enable, const std::string& key) {
    std::erase(_locks, key);
    if (!enable) _locks.push_back(key);
}
