#pragma once

#include "engine/base/Json.h"
#include "game/corvane_sdk/CorVaneClass/Classes_Ad/preload/PreloadStrategy.h"

#include <map>
#include <optional>

namespace ad {

// A fixed way through a pool: each unit may name one to follow its success and one to follow its failure. A name that
// is no unit of the way ends the pass.
class PreloadStrategyStatic : public PreloadStrategy {
public:
    // {"root": KEY, "strategy": {KEY: {"suc": 1, "suc_next": KEY, "fail": 1, "fail_next": KEY}}}
    explicit PreloadStrategyStatic(const engine::Json& settings);

    void start(float) override { goTo(_root); }
    std::string getCurrentAdKey() override { return _current; }
    void onAdPreloadSuccess() override { goTo(_items.at(_current).afterSuccess); }
    void onAdPreloadFailed() override { goTo(_items.at(_current).afterFailure); }

private:
    struct Item {
        std::optional<std::string> afterSuccess, afterFailure;
    };
    void goTo(const std::optional<std::string>& adKey);

    std::string _root, _current;
    std::map<std::string, Item> _items;
};

}   // namespace ad
