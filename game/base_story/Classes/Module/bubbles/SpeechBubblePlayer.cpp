/*
 * Works off a queue of bubbles for each character, one after the other. playNext takes the front
 * one and schedules it after its pause, show puts it on the map, and takeAway clears it and calls
 * playNext again. The chain stops at an empty queue, and playSpeechBubbles starts it anew.
 */
#include "game/base_story/Classes/Module/bubbles/SpeechBubblePlayer.h"

#include "engine/time/Random.h"
#include "game/base_story/Classes/Module/BaseStorySystem.h"
#include "game/base_story/Classes/Module/bubbles/SpeechBubbleLayers.h"

#include <algorithm>

using namespace engine;

namespace base_story {

namespace {

// The character is part of the key, so the pauses of several people run side by side.
std::string pauseKey(const std::string& character) {
    return "播放角色气泡" + character;
}

float getSpeakGap(const std::vector<float>& range) {
    if (range.empty()) return 0;
    // The ends may come in either order, and what lies between them is ignored: 5, 9, 2 gives a
    // pause from 2 to 5.
    const auto [shortest, longest] = std::minmax(range.front(), range.back());
    return engine::random().uniform(shortest, longest);
}

}   // namespace

SpeechBubblePlayer::~SpeechBubblePlayer() {
    scheduler().cancelAll(this);
}

void SpeechBubblePlayer::playSpeechBubbles(const SpeechBubbleData& data) {
    std::vector<SpeakInfo> infos = data.speakInfos;
    if (data.random) std::ranges::shuffle(infos, engine::random().generator());

    Speaker& speaker = _speakers[data.characterId];
    speaker.queue.clear();
    for (SpeakInfo& info : infos)
        speaker.queue.push_back({std::move(info), speaker.queue.empty() ? 0 : getSpeakGap(data.intervalRange)});

    // While a bubble is seen or waits for its pause, the chain is still running and will come to
    // the new queue by itself. Starting it here as well would give this character two chains.
    const bool isShowing = speaker.shown && speaker.shown->getParent();
    if (!isShowing && !scheduler().isSet(this, pauseKey(data.characterId))) playNext(data.characterId);
}

void SpeechBubblePlayer::playNext(const std::string& character) {
    auto& queue = _speakers[character].queue;
    if (queue.empty()) return;
    const SpeechBubble next = std::move(queue.front());
    queue.pop_front();
    scheduler().once(this, pauseKey(character), next.delay,
                     [this, character, info = next.speakInfo](float) { show(character, info); });
}

void SpeechBubblePlayer::show(const std::string& character, const SpeakInfo& info) {
    auto* bubble = hasGame() ? SpeechBubbleBackgroundUI::createFor(info) : nullptr;
    // Going on from here keeps one faulty bubble from holding up those behind it.
    if (!bubble) return playNext(character);

    bubble->play(_life.guard([this, character] { takeAway(character); }));
    const Size size = bubble->getSpeechBubbleSize();
    game().playSpeechBubble(character, bubble, bubble->getSpeechBubbleArrow(), size.width, size.height);
    _speakers[character].shown = bubble;
    // Without a parent the bubble didn't get onto the map, so its turn ends now.
    if (!bubble->getParent()) takeAway(character);
}

void SpeechBubblePlayer::takeAway(const std::string& character) {
    _speakers[character].shown = nullptr;
    if (hasGame()) game().stopSpeechBubble(character);
    playNext(character);
}

}   // namespace base_story
