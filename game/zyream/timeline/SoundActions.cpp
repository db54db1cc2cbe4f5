#include "game/zyream/timeline/SoundActions.h"

#include "engine/app/EngineConfig.h"
#include "engine/base/Single.h"
#include "engine/files/Paths.h"

using namespace engine;

namespace zyream {

SoundPort& SoundPort::plug() {
    return *Single<SoundPort>::get();
}

ZYRSoundEffect* ZYRSoundEffect::actionWithSoundFile(const std::string& file) {
    return create(paths::withoutEnding(file));
}

void ZYRSoundEffect::update(float) {
    const auto& post = SoundPort::plug().postEvent;
    if (post && EngineConfig::getSceneAudioEnable()) post(_wanted, true);
}

ZYRWiseEffect* ZYRWiseEffect::actionWithConfig(std::string bankFile, std::string event, bool force,
                                               const ValueList& parameters) {
    WiseEvent wanted{std::move(bankFile), std::move(event), force, {}};
    for (const Value& parameter : parameters)
        if (parameter.toList().size() >= 2)
            wanted.parameters.emplace_back(parameter[size_t(0)].toText(), parameter[size_t(1)].toFloat());
    return create(std::move(wanted));
}

void ZYRWiseEffect::update(float) {
    const auto& post = SoundPort::plug().postEventByBnk;
    if (post && EngineConfig::getSceneAudioEnable())
        post(_wanted.bankFile, _wanted.name, _wanted.parameters, _wanted.force);
}

}   // namespace zyream
