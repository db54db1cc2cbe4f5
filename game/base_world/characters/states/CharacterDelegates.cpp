/*
 * Ties the text keys of states to functions that build their delegates, and hands the whole table
 * to the factory. A new kind of state takes one more row in kKinds.
 */
#include "game/base_world/characters/states/CharacterDelegates.h"

#include "game/base_world/characters/states/ActionDelegates.h"
#include "game/base_world/characters/states/MovingDelegate.h"
#include "game/base_world/characters/states/PoseDelegates.h"
#include "game/zyr_utils/machines/DelegateFactory.h"

namespace bworld {

namespace {

using Gait = MoveConfig::MOVE_TYPE;

// Arguments of the constructor are template arguments, so each row gets a plain function without
// captures, and its address fits the pointer in Kind. For example, create<CDelegate4Moving,
// Gait::run> builds a CDelegate4Moving with the gait run.
template <class Delegate, auto... arguments> std::unique_ptr<zyrutils::StateDelegate> create() {
    return std::make_unique<Delegate>(arguments...);
}

struct Kind {
    const char* key;
    std::unique_ptr<zyrutils::StateDelegate> (*create)();
};

// The five gaits share one class and differ only in their argument. The one-time and the loop
// action even build the same class, as CDelegate4UpperLoop is only another name for it.
constexpr Kind kKinds[] = {
    {"char.base.delegate", create<CDelegateBase>},
    {"char.init.delegate", create<CDelegate4Init>},
    {"char.flash.delegate", create<CDelegate4Flash>},
    {"char.standing.delegate", create<CDelegate4Standing>},
    {"char.sitting.delegate", create<CDelegate4Sitting>},
    {"char.moving.delegate", create<CDelegate4Moving, Gait::walk>},
    {"char.walking2.delegate", create<CDelegate4Moving, Gait::walk2>},
    {"char.running.delegate", create<CDelegate4Moving, Gait::run>},
    {"char.running2.delegate", create<CDelegate4Moving, Gait::run2>},
    {"char.flying.delegate", create<CDelegate4Moving, Gait::fly>},
    {"char.up.onetimeaction.delegate", create<CDelegate4UpperOnetime>},
    {"char.up.loopaction.delegate", create<CDelegate4UpperLoop>},
    {"char.action.default.delegate", create<CDelegate4UpperPart>},
};

}   // namespace

void registerCharacterDelegates() {
    for (const Kind& kind : kKinds)
        zyrutils::DelegateFactory::getInstance()->registerStateDelegateCreator(kind.key, kind.create);
}

}   // namespace bworld
