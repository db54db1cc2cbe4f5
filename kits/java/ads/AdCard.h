#pragma once

#include "engine/nodes/Node.h"
#include "kits/java/ads/AdWords.h"

#include <functional>

namespace engine {
class Label;
class ProgressNode;
}   // namespace engine

namespace javaside {

// A full-screen test ad: a card that counts its seconds down and leaves by itself, or earlier by its button.
//
// Like an ad on a phone it stops the game: while it is on stage no touch gets past it and the game's time stands still.
class AdCard : public engine::Node {
public:
    using Node::init;
    bool init(float seconds, bool isVideo, const AdWords& words);

    void onEnter() override;
    void onExit() override;
    void update(float) override;

    std::function<void()> onClicked;
    std::function<void(bool wasWatched)> onClosed;

private:
    void addPanel(bool isVideo, const AdWords& words);
    void takeTouches();
    void showTime();
    void stopGame();
    void close(bool wasWatched);

    float _seconds = 0, _passed = 0;
    float _gameTimeScale = 1;
    engine::Node* _panel = nullptr;
    engine::Label* _count = nullptr;
    engine::ProgressNode* _ring = nullptr;   // of the time that is left
    engine::Node* _ringEnd = nullptr;
};

}   // namespace javaside
