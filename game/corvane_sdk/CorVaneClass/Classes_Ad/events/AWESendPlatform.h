#pragma once

#include "engine/base/Json.h"

#include <optional>
#include <string>

namespace ad::event {

class FacebookQueue;

// Which value an event carries.
enum class AWEWorthSendType {
    noSend,
    interval,     // what the payout takes off the accumulator
    normal,       // the accumulator, in dollars
    x100,         // in cents
    sumPortion,   // a share of the first week's worth
    multiple,     // the accumulator times the configured value
    fixed,        // the configured value
};

// The payout from an accumulator after a send.
struct AWEWorthUpdate {
    enum class Type { minusInterval, zero, none };

    explicit AWEWorthUpdate(const engine::Json& object);
    float getBeSentWorth(AWEWorthSendType sendType, float configured) const;
    void updateData() const;

    int key;
    std::optional<Type> type;
    float value;   // dollars
};

// The restart of a time mark after a send.
struct AWETimeUpdate {
    enum class Type { addInterval, totalPlayTime };

    explicit AWETimeUpdate(const engine::Json& object);
    void updateData() const;

    int key;
    std::optional<Type> type;
    int minutes;
};

// What one conversion event sends to whom, and what is used up by that. Names may hold "${LvAvgEcpm}",
// "${day2WorthLevel}" or "${day4WorthLevel}".
class AWESendPlatform {
public:
    explicit AWESendPlatform(const engine::Json& object);

    void sendMsgToPlatform(FacebookQueue& queue) const;

private:
    void sendToGoogle() const;
    void sendToFacebook(FacebookQueue& queue) const;
    void sendToFirebase() const;
    float valueOf(AWEWorthSendType type, float configured) const;
    std::string _checkIsNeedReplaceEventNameAndReplace(std::string name) const;
    std::string _replaceEventName(const std::string& key) const;
    std::string _replaceTypeDayWorthLevel(int day) const;

    engine::Json _config;
    std::optional<AWEWorthUpdate> _worthUpdate;
    AWETimeUpdate _timeUpdate;
};

}   // namespace ad::event
