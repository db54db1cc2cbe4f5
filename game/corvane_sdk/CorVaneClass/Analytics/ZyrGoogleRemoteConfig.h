#pragma once

#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <functional>
#include <string>
#include <vector>

namespace zyrgoogle {

// Settings that the makers change from afar. The first use asks for new ones; those from last time hold meanwhile.
class ZyrGoogleRemoteConfig : public engine::Singleton<ZyrGoogleRemoteConfig> {
public:
    ZyrGoogleRemoteConfig();

    // Answers why there is no such JSON; "" when `out` has it.
    std::string getJson(const std::string& key, engine::Json& out);

    // `f` runs after every fetch.
    void registeFetchCallBack(std::function<void()> f) { _callbacks.push_back(std::move(f)); }
    void callbackWithFetchActiveFinished();

private:
    std::vector<std::function<void()>> _callbacks;
};

}   // namespace zyrgoogle
