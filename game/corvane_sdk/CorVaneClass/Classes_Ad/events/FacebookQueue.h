#pragma once

#include <deque>
#include <string>

namespace ad::event {

// Conversion events that wait for one network, which takes them one at a time. The queue outlasts the run.
class FacebookQueue {
public:
    FacebookQueue();

    void setFacebookEventIdxAndValue(int index, float value);
    void setFacebookCustomEventIdxAndValue(const std::string& name, float value);
    void _sendFackBookEvent();   // the oldest, if there is one

    // Belongs into the frame of the change, with the payout that the change stands for.
    void saveChanges();

private:
    struct Entry {
        int index = 0;
        float value = 0;
        std::string name;   // of a custom event
    };

    std::deque<Entry> _entries;
    bool _isChanged = false;
};

}   // namespace ad::event
