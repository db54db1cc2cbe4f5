#pragma once

#include "engine/actions/Action.h"
#include "engine/controls/Control.h"
#include "engine/sprites/Sprite.h"
#include "game/zyream/loaders/Records.h"
#include "game/zyream/timeline/BakedNode.h"

#include <string>

// Changes that happen at once. Those for another kind of node do nothing.
namespace zyream {

template <class Kind, auto set, bool on> class Switch : public engine::InstantAction {
public:
    static Switch* create() {
        auto* action = new Switch;
        action->autorelease();
        return action;
    }
    void update(float) override {
        if (auto* node = dynamic_cast<Kind*>(_target)) (node->*set)(on);
    }
    Switch* clone() const override { return create(); }
    engine::Action* reverse() const override { return Switch<Kind, set, !on>::create(); }
};

using Enable = Switch<engine::Control, &engine::Control::setEnabled, true>;
using Disable = Switch<engine::Control, &engine::Control::setEnabled, false>;
// Whether a sprite is drawn through its material.
using EnableMaterial = Switch<engine::Sprite, &engine::Sprite::setMaterialEnable, true>;
using DisableMaterial = Switch<engine::Sprite, &engine::Sprite::setMaterialEnable, false>;

// A change to something; turned round it stays the same.
template <class Self, class Wanted> class ChangeTo : public engine::InstantAction {
public:
    static Self* create(Wanted wanted) {
        auto* action = new Self;
        action->autorelease();
        action->_wanted = std::move(wanted);
        return action;
    }
    engine::Action* clone() const override { return create(_wanted); }
    engine::Action* reverse() const override { return create(_wanted); }

protected:
    Wanted _wanted{};
};

class ZYRSetSpriteFrame : public ChangeTo<ZYRSetSpriteFrame, engine::RefPtr<engine::SpriteFrame>> {
public:
    void update(float) override;
};

// Plays a sequence of the embedded file whose root the node is; -1 and -2 mean the one that it plays by itself.
class ZYRAnimation : public ChangeTo<ZYRAnimation, int> {
public:
    void update(float) override;
    int getAnimationId() const { return _wanted; }
};

// On a localised label the text is the key of a translation.
class ZYRLabelString : public ChangeTo<ZYRLabelString, std::string> {
public:
    static ZYRLabelString* actionWithText(std::string text) { return create(std::move(text)); }
    void update(float) override;
};

// Plays an animation of a SkeletonNode from its rest pose. "Null" and "" end all of them.
class SkeletonAnimationInstant : public ChangeTo<SkeletonAnimationInstant, SkeletonFrame> {
public:
    void update(float) override;
};

// Plays a baked animation; "" lets the current one go on.
class ZyrBakeAnimationInstantAction : public ChangeTo<ZyrBakeAnimationInstantAction, ZyrBakeNodeFrame> {
public:
    void update(float) override;
};

}   // namespace zyream
