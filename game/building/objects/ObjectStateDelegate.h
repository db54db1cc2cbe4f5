#pragma once

#include "game/zyr_utils/machines/StateDelegate.h"

namespace building {

// Carries out the states of a thing's machine: each action is a behaviour of the thing's blocks. What a thing does at
// rest may go on for ever, so the machine doesn't wait for it. The user object is a `bworld::BaseObject`.
class ObjectStateDelegate : public zyrutils::StateDelegate {
public:
    void idle(zyrutils::State* state, const std::vector<zyrutils::_StateActInfo>& actions,
              zyrutils::Callback done) override;
    void execStateAct(zyrutils::State* state, const zyrutils::_StateActInfo* action,
                      const zyrutils::Callback& done) override;
};

}   // namespace building
