#include "game/base_world/triggers/TriggerModule.h"

#include "engine/base/Single.h"

namespace trigger {

TriggerModule* TriggerModule::getInstance() {
    return engine::Single<TriggerModule>::get();
}
bool TriggerModule::parseFile(const std::string&) {
    return false;
}
void TriggerModule::setBool(const std::string&, bool) {}

}   // namespace trigger
