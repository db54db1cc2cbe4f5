#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/show/AdFullScreenUtils.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/units/AdListeners.h"

namespace ad {

// Videos that the player watches for a reward. A page names the place in the game.
class AdUtilsVideo : public AdFullScreenUtils, private AdVideoShowListener {
public:
    AdUtilsVideo() : AdFullScreenUtils(ShowVideo) {}

    // Asking in vain has one loaded; it may be asked in every frame.
    bool hasVideo(const std::string& page);

    // From now on a video that has expired is replaced before anybody asks. Where there is none to be had, the next try
    // comes five minutes later.
    void keepInStock();
    void restock();   // doesn't wait for the next look

    // One of the two runs, once: `rewarded` when the video was watched, else `closed`, at once when there is none.
    // While another video shows, neither does, and the answer is false.
    bool showVideo(const std::string& page, const Callback& rewarded, const Callback& closed);

private:
    bool load();   // false if it can't begin now, as under an ad or while networks are still to answer
    void _showVideo(const AdPage& page);
    void answer(const AdAdapter* adapter, bool isRewarded);

    void onVideoAdShown(AdAdapter* adapter) override;
    void onVideoAdRewardGot(AdAdapter* adapter) override;
    void onVideoAdRewardCanceled(AdAdapter* adapter) override;
    void onVideoAdClosed(AdAdapter* adapter) override;
    void onVideoAdClicked(AdAdapter* adapter) override;

    Callback _rewarded, _closed;
    double _nextPass = 0;   // not before, however often it is asked; in steady seconds
    Timers _timers;
};

}   // namespace ad
