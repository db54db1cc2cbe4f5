#pragma once

#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/AdWorthEvent.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/events/FacebookQueue.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/tools/Timers.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace ad::event {

// Tells ad networks what the players whom they brought are worth, so that they bring more of the good ones. Which
// events there are, when and to whom they go, stands in "ad_worth_event.json", which is read anew on each UTC day.
// Without a network nothing is looked at, and what is queued waits.
class AdWorthEventUtils {
public:
    static AdWorthEventUtils* getInstance();

    void sendTotalWorthForEventByGame();   // at the game's start, or as soon as there is a network
    void sendEventsInTimePoint(AWESendingTime time);
    void tick();   // every three seconds

    // For conditions that speak of other events; false for an unknown one.
    bool getEventResult(int id);
    bool getEventHasBeSent(int id) const;

private:
    void _init();
    void _read();
    void sendDue();

    std::map<int, std::unique_ptr<AdWorthEvent>> _events;
    FacebookQueue _facebook;
    std::vector<AWESendingTime> _due;   // what the game's start still has to say when a network comes
    std::optional<int> _day;            // of the last tick
    int _questions = 0;                 // that the event in hand has caused to be put to others
    Timers _timers;
};

}   // namespace ad::event
