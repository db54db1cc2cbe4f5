#include "game/base_story/Classes/Module/animations/TemplateAnimPlayer.h"

namespace base_story {

// The owner may be a node above them that is being destroyed: no time to change the tree.
TemplateAnimPlayer::~TemplateAnimPlayer() {
    for (const auto& [id, anim] : _anims)
        if (anim) anim->stop();
}

TemplateAnimPlayer::Id TemplateAnimPlayer::play(engine::Node* parent, const AnimChoice& choice,
                                                TemplateAnim::Finished onFinish) {
    TemplateAnim* anim = parent ? TemplateAnim::create(choice, std::move(onFinish)) : nullptr;
    if (!anim) return kNone;
    parent->add(anim);
    _anims[++_lastId] = anim;
    return _lastId;
}

void TemplateAnimPlayer::stop(Id id) {
    const auto entry = _anims.extract(id);
    if (entry && entry.mapped()) entry.mapped()->stop();
}

}   // namespace base_story
