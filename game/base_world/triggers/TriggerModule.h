#pragma once

#include <string>

namespace trigger {

// Named values that open and close tasks.
class TriggerModule {
public:
    static TriggerModule* getInstance();

    bool parseFile(const std::string& fileName);
    void setBool(const std::string& name, bool value);   // saved at once
};

}   // namespace trigger
