#pragma once

#include <map>
#include <set>
#include <string>

namespace ad::event {

// What the steps of a weight's table count.
enum class WorthWeightMode {
    none,
    loginDay,         // days since the first launch; after the last step the weight is 1 again
    loginDayMax,      // the same, but the last step holds for good
    dayTime,          // minutes played today
    dayTimeExcDay0,   // the same, but the very first half hour weighs a half
};

// Lets a show count more or less for an accumulator by when it happens, so that networks learn early who will pay.
class WorthWeights {
public:
    using Coefficients = std::map<int, float>;   // from this step on

    // The first table of a name holds.
    void createWorthRightType(const std::string& name, Coefficients coefficients);
    // An unknown mode weighs 1.
    void addWeightKey(int key, const std::string& typeName, const std::string& modeName);
    void countByUtcDays(int key) { _utcKeys.insert(key); }

    float _weightTheWorth(int key, float worth) const;

private:
    struct worthWeightType {
        Coefficients coefficients;
        std::map<int, WorthWeightMode> keys;
    };

    std::map<std::string, worthWeightType> _types;
    std::set<int> _utcKeys;
};

}   // namespace ad::event
