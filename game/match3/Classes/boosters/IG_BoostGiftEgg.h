#pragma once

#include "game/zyr_utils/Tarnix/TarnixLayer.h"

#include <functional>

// The gift on the panels before a level. A tap opens it, after an ad if there is one: it holds one or two specials,
// which the player finds on the board when the level begins.
//
// A panel reads it with its own file: screenClass<IG_BoostGiftEgg>("IG_BoostGiftEgg").
class IG_BoostGiftEgg : public zyrutils::TarnixLayer {
public:
    static constexpr int kFirstGiftLevel = 7;

    void playCCBAni();   // waits to be opened
    void setCallBack(std::function<void()> opened) { _opened = std::move(opened); }
    void openGift();

    void onNodeLoaded(engine::Node* node, zyream::NodeLoader* loader) override;

private:
    void unwrap(bool adReady);

    std::function<void()> _opened;
    bool _drawn = false;
};
