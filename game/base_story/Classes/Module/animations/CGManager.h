#pragma once

#include "game/base_story/Classes/Module/animations/TemplateAnimPlayer.h"

#include <utility>

namespace base_story {

// Shows one cut-scene or picture at a time. The newest wins; the callback of the one before is let go.
class CGManager {
public:
    // False when it can't be shown. It stays after its end, until it is stopped.
    bool play(engine::Node* parent, const AnimChoice& choice, TemplateAnim::Finished onFinish = {}) {
        stop();
        _playing = _animPlayer.play(parent, choice, std::move(onFinish));
        return isPlaying();
    }

    bool isPlaying() const { return _playing != TemplateAnimPlayer::kNone; }   // until it is stopped
    void stop() { _animPlayer.stop(std::exchange(_playing, TemplateAnimPlayer::kNone)); }

private:
    TemplateAnimPlayer _animPlayer;
    TemplateAnimPlayer::Id _playing = TemplateAnimPlayer::kNone;
};

}   // namespace base_story
