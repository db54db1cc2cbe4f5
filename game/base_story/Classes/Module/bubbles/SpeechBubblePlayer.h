#pragma once

#include "engine/base/Life.h"
#include "engine/nodes/Node.h"
#include "game/base_story/Classes/Module/data/PlotConfig.h"

#include <deque>
#include <map>
#include <string>

namespace base_story {

// What people on the map say and think by the way, while the story goes on. Each has one bubble at a time; one that
// can't be shown is left out.
class SpeechBubblePlayer {
public:
    ~SpeechBubblePlayer();

    // In place of those that this character hasn't begun yet. The first comes without a pause.
    void playSpeechBubbles(const SpeechBubbleData& data);

private:
    struct SpeechBubble {
        SpeakInfo speakInfo;
        float delay = 0;
    };
    struct Speaker {
        std::deque<SpeechBubble> queue;
        engine::WeakPtr<engine::Node> shown;
    };

    void playNext(const std::string& character);
    void show(const std::string& character, const SpeakInfo& info);
    void takeAway(const std::string& character);

    std::map<std::string, Speaker> _speakers;   // by character
    engine::Life _life;
};

}   // namespace base_story
