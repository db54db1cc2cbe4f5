/*
 * Carries out the instant changes of a timeline. Every update ignores its progress, casts the
 * target to the kind of node it serves and does nothing if that fails; otherwise it applies the
 * wanted value at once.
 */
#include "game/zyream/timeline/PropertySwitches.h"

#include "engine/skeleton/SkeletonNode.h"
#include "engine/text/Label.h"
#include "game/zyream/reader/LocalizationMgr.h"
#include "game/zyream/timeline/ZYRAnimationManager.h"

using namespace engine;

namespace zyream {

void ZYRSetSpriteFrame::update(float) {
    if (auto* sprite = dynamic_cast<Sprite*>(_target)) sprite->setSpriteFrame(_wanted);
}

void ZYRAnimation::update(float) {
    const RefPtr<ZYRAnimationManager> manager = ZYRAnimationManager::fromNode(_target);
    if (!manager) return;
    // The id that is found replaces the wanted one, so later runs and clones keep it. It may be -1
    // again, when nothing plays by itself; then the manager only refreshes its first picture.
    if (_wanted == -1 || _wanted == -2) _wanted = manager->getAutoPlaySequenceId();
    if (_wanted == -1) {
        manager->refreshStatusOnFirstFream(-1, 0);
    } else {
        manager->runAnimations(_wanted, 0);
    }
}

void ZYRLabelString::update(float) {
    auto* label = dynamic_cast<Label*>(_target);
    if (!label) return;
    // Works on the label's own model with only the key replaced, so its other translation settings
    // stay in force.
    LocalizationModel translation = label->getLocalizationModel();
    translation.key = _wanted;
    label->setString(translation.localized ? LocalizationMgr::getInstance()->getString(translation) : _wanted);
}

void SkeletonAnimationInstant::update(float) {
    auto* skeleton = dynamic_cast<SkeletonNode*>(_target);
    if (!skeleton) return;
    if (_wanted.animation.empty() || _wanted.animation == "Null") {
        skeleton->playNothing();
        skeleton->update(0);
        return;
    }
    skeleton->stopTracks();
    skeleton->resetPose();
    skeleton->play(0, _wanted.animation, _wanted.loop);
}

void ZyrBakeAnimationInstantAction::update(float) {
    auto* node = dynamic_cast<BakedNode*>(_target);
    if (node && !_wanted.animationName.empty()) node->playAnimation(_wanted.animationName, _wanted.loop);
}

}   // namespace zyream
