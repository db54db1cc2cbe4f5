#pragma once

#include "game/zyream/script/waiters/WaitableStateBase.h"

#include <string>

namespace zyream {

// Until the interstitial is closed, or turns out not to be shown.
class InterstitialAdWaiter : public WaitableStateBase {
public:
    explicit InterstitialAdWaiter(std::string page) : _page(std::move(page)) {}
    void run(VorbelErrorInfo& error) override;

private:
    std::string _page;
};

// Until the video is over, whether it was watched or not, or turns out not to be shown.
class RewardedAdWaiter : public WaitableStateBase {
public:
    explicit RewardedAdWaiter(std::string page) : _page(std::move(page)) {}
    void run(VorbelErrorInfo& error) override;

    // A reward that was granted stays so, also when the video is reported as closed afterwards.
    bool isRewarded() const { return _isRewarded; }

private:
    std::string _page;
    bool _isRewarded = false;
};

}   // namespace zyream
