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
// "${day2WorthLevel}" or "${day4WorthLevel}". What it doesn't understand it complains of and takes for absent.
class AWESendPlatform {
public:
    explicit AWESendPlatform(const engine::Json& object);

    void sendMsgToPlatform(FacebookQueue& queue) const;

private:
    // A named event and the value that goes with it.
    struct Message {
        explicit Message(const engine::Json& object);

        std::string name;
        AWEWorthSendType sendType;
        float value;   // as configured
    };

    void sendToGoogle() const;
    void sendToFacebook(FacebookQueue& queue) const;
    void sendToFirebase() const;
    float valueOf(const Message& message) const;
    std::string _checkIsNeedReplaceEventNameAndReplace(std::string name) const;
    std::string _replaceEventName(const std::string& key) const;
    std::string _replaceTypeDayWorthLevel(int day) const;

    int _googleS2SType;   // 0: none
    std::string _googleCustomName;
    float _googlePurchaseValue;
    std::optional<Message> _facebookCustom;
    int _facebookIdx;   // below 0: none
    Message _facebook, _firebase;
    std::optional<AWEWorthUpdate> _worthUpdate;
    AWETimeUpdate _timeUpdate;
};

}   // namespace ad::event
