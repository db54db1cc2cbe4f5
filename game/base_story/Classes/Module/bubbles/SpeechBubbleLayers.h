#pragma once

#include "game/base_story/Classes/Module/animations/TemplateAnimPlayer.h"
#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>

namespace base_story {

// What is seen of a bubble: words in a frame that fits them, or an emoji that is said or thought.
class SpeechBubbleBackgroundUI : public zyrutils::TarnixLayer {
public:
    // Filled with its content. Null, with a line in the log, when no such frame is drawn or its file is faulty.
    static SpeechBubbleBackgroundUI* createFor(const SpeakInfo& info);

    // It pops up, stays for a while and goes; as long as its timelines say.
    void play(const std::function<void()>& onGone);

    engine::Node* getSpeechBubbleArrow() const { return getByName("dialog_arrow"); }   // null for thoughts
    engine::Size getSpeechBubbleSize() const { return _size; }

private:
    bool setWords(const std::string& text);
    bool setEmoji(const std::string& nodeName, const AnimChoice& emoji);

    TemplateAnimPlayer _animPlayer;
    engine::Size _size;
};

}   // namespace base_story
