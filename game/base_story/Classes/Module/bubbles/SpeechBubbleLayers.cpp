/*
 * Builds a bubble from a screen file and runs it through its timelines. A frame is picked by type
 * and style, its screen is read, and either words or an emoji are put in; both ways also set the
 * size that the caller asks for later. A bubble that is handed out therefore has its content and
 * its size, and play can follow at once.
 */
#include "game/base_story/Classes/Module/bubbles/SpeechBubbleLayers.h"

#include "engine/base/Log.h"
#include "engine/sprites/NineSlice.h"
#include "engine/text/Label.h"
#include "game/base_story/Classes/Module/data/StoryTexts.h"
#include "game/zyr_utils/Tarnix/ReadScreen.h"

#include <algorithm>

using namespace engine;

namespace base_story {

namespace {

// One drawn pair of type and style. Whether emojiNode is null also decides how createFor fills the
// frame.
struct Frame {
    SpeechBubbleType type;
    SpeechBubbleStyle style;
    const char* file;
    const char* rootClass;
    const char* emojiNode;   // null in a frame for words
};

constexpr Frame kFrames[] = {
    {SpeechBubbleType::words, SpeechBubbleStyle::dialog, "人物气泡-文字对话.zyream", "SpeechBubbleWordsDialog",
     nullptr},
    {SpeechBubbleType::emoji, SpeechBubbleStyle::dialog, "人物气泡-emoji对话.zyream", "SpeechBubbleEmojiDialog",
     "emojiNdSpeak"},
    {SpeechBubbleType::emoji, SpeechBubbleStyle::imagine, "人物气泡-emoji想象.zyream", "SpeechBubbleEmojiImagine",
     "emojiNdThink"},
};

// How much bigger the frame is than its words.
constexpr float kWiderBy = 35, kHigherByLine = 8;

}   // namespace

SpeechBubbleBackgroundUI* SpeechBubbleBackgroundUI::createFor(const SpeakInfo& info) {
    // Both type and style must match. Words in the imagine style have no row, so they end in the
    // log line and null.
    const auto frame = std::ranges::find_if(
        kFrames, [&](const Frame& candidate) { return candidate.type == info.type && candidate.style == info.style; });
    if (frame == std::end(kFrames)) {
        log("Stories: no bubble is drawn for type %d in style %d", int(info.type), int(info.style));
        return nullptr;
    }
    auto* bubble = zyrutils::readScreen<SpeechBubbleBackgroundUI>(
        frame->file, {zyrutils::screenClass<SpeechBubbleBackgroundUI>(frame->rootClass)});
    if (bubble &&
        (frame->emojiNode ? bubble->setEmoji(frame->emojiNode, info.emoji) : bubble->setWords(getContent(info.words))))
        return bubble;
    log("Stories: a bubble of %s can't be shown", frame->file);
    return nullptr;
}

// Built from the last timeline to the first, because each lambda holds a copy of the one that
// follows it. onGone is copied too, so the caller's function needn't outlive this call.
void SpeechBubbleBackgroundUI::play(const std::function<void()>& onGone) {
    const auto exit = [this, onGone](float) { playAnim("退出", [onGone](float) { onGone(); }); };
    const auto idle = [this, exit](float) { playAnim("待机", exit); };
    playAnim("进入", idle);
}

bool SpeechBubbleBackgroundUI::setWords(const std::string& text) {
    Label* label = getLabel("lb_content");
    const Node* widthLimit = getByName("content_width_limit_nd");
    auto* box = getMember<NineSlice>("dialog_box_sp");
    if (!label || !widthLimit || !box) return false;

    // The text is measured without a limit first, so that a short one keeps a narrow frame. Under
    // a limit of 300, a text 180 wide stays so and its frame is 215 wide; one of 400 is wrapped at
    // 300.
    label->setString(text);
    label->setOverflow(Label::Overflow::resizeHeight);
    const float widest = widthLimit->getContentSize().width;
    if (label->getContentSize().width > widest) label->setDimensions(widest, 0);

    // Three lines make the frame 24 higher than the label and lift the label by 12. The lift adds
    // to where the label stands, so this must run once for a bubble.
    const float margin = kHigherByLine * float(std::max(label->countLines(), 1));
    _size = Size(label->getContentSize().width + kWiderBy, label->getContentSize().height + margin);
    label->setPositionY(label->getPositionY() + margin / 2);
    box->setContentSize(_size);
    return true;
}

bool SpeechBubbleBackgroundUI::setEmoji(const std::string& nodeName, const AnimChoice& emoji) {
    const Node* box = getByName("dialog_box");
    if (!box) return false;
    // The box's own scale counts: 100 wide at a scale of 0.5 gives 50.
    _size = Size(box->getContentSize().width * box->getScaleX(), box->getContentSize().height * box->getScaleY());
    return _animPlayer.play(getByName(nodeName), emoji) != TemplateAnimPlayer::kNone;
}

}   // namespace base_story
