#pragma once

#include <functional>
#include <map>
#include <string>

namespace ad {

// Functions that want to hear of one event, each under a key of its own.
class AdCallbacks {
public:
    using Function = std::function<void()>;

    void add(const std::string& key, const Function& f) { _functions.try_emplace(key, f); }   // the first stays
    void remove(const std::string& key) { _functions.erase(key); }

    // Who comes or goes meanwhile changes nothing.
    void run() const {
        for (const auto& [key, f] : std::map(_functions)) {
            if (f) f();
        }
    }

private:
    std::map<std::string, Function> _functions;
};

}   // namespace ad
