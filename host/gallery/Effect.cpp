#include "host/gallery/Effect.h"

#include "engine/controls/Control.h"

namespace gallery {

void Effect::play(std::function<void()> ended) {
    _ended = std::move(ended);
    registerCompletedAniCallBack([this](const std::string& name) {
        const auto* timelines = getAnimationManager();
        const auto* sequence = timelines->getSequence(timelines->getSequenceId(name));
        if (sequence && sequence->getChainedSequenceId() == -1) playNext();
    });
    playNext();
}

void Effect::playNext() {
    const engine::RefPtr<Node> held(this);   // the end may be its own
    const auto& sequences = getAnimationManager()->getSequences();
    if (size_t(_next) == sequences.size()) return _ended();
    playAnim(sequences[size_t(_next++)]->getName());
}

engine::ControlMember Effect::onResolveZYRQxControlSelector(engine::Ref*, const std::string&) {
    return engine::member<engine::ControlMember>(&Effect::tapped);
}

void Effect::tapped(engine::Ref*, uint32_t event) {
    if (event == engine::Control::upInside) playNext();
}

}   // namespace gallery
