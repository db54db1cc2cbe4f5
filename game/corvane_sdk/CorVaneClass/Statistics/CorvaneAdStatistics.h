#pragma once

#include "engine/base/Single.h"

#include <string>

// The table of ads that were shown, and two small reports: how often each page shows one, and who taps them often.
class CorvaneAdStatistics : public engine::Singleton<CorvaneAdStatistics> {
public:
    CorvaneAdStatistics();

    void recordAdShow(const std::string& adKey, bool isBidder, float ecpm);
    // Interstitials and videos; both times belong to the range.
    int queryInterVideoShowCount(int from, int to);

    // Counts today's shows; a new day reports those of earlier ones.
    void sendAdPositionShow(const std::string& page);
    // Once, after ten clicks.
    static void sendAdVipUser();
};
