#include "game/match3/Classes/account/CtlGameInput.h"

#include "engine/base/Single.h"

CtlGameInput* CtlGameInput::getInstance() {
    return engine::Single<CtlGameInput>::get();
}

void CtlGameInput::enableInput(bool enable, const std::string& key) {
    std::erase(_locks, key);
    if (!enable) _locks.push_back(key);
}
