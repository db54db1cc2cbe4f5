#include "game/base_world/characters/Cast.h"

#include "game/base_world/characters/states/CharacterDelegates.h"

#include <utility>

namespace bworld {

Cast::Cast() {
    registerCharacterDelegates();
}

Cast::~Cast() {
    std::exchange(characters, {}).clear();
    engine::scheduler().cancelAll(this);
}

void Cast::reportLater(std::function<void()> report) {
    _reports.push_back(std::move(report));
    engine::scheduler().once(this, "reports", 0, [this](float) {
        for (const auto& each : std::exchange(_reports, {})) each();
    });
}

}   // namespace bworld
