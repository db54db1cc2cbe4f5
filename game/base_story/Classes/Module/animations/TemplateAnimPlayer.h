#pragma once

#include "game/base_story/Classes/Module/animations/TemplateAnim.h"

#include <map>

namespace base_story {

// Shows template animations for one owner, and takes those away that are left when the owner ends.
class TemplateAnimPlayer {
public:
    using Id = int;
    static constexpr Id kNone = 0;

    TemplateAnimPlayer() = default;
    TemplateAnimPlayer(const TemplateAnimPlayer&) = delete;
    TemplateAnimPlayer& operator=(const TemplateAnimPlayer&) = delete;
    ~TemplateAnimPlayer();

    // `kNone` without a parent, or when the animation is missing. It stays after its end, until it is stopped.
    Id play(engine::Node* parent, const AnimChoice& choice, TemplateAnim::Finished onFinish = {});
    void stop(Id id);   // an unknown one is ignored

private:
    std::map<Id, engine::WeakPtr<TemplateAnim>> _anims;
    Id _lastId = kNone;
};

}   // namespace base_story
