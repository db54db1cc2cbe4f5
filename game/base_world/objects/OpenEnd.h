#pragma once

#include "engine/threads/Tasks.h"

#include <functional>
#include <memory>
#include <utility>

namespace bworld {

// The end of something that may be overtaken. Several hold a copy, and only the first who calls it is heard.
class OpenEnd {
public:
    using Function = std::function<void(bool result)>;

    OpenEnd() = default;
    explicit OpenEnd(Function f) : _function(std::make_shared<Function>(std::move(f))) {}

    bool isOpen() const { return _function && *_function; }
    void operator()(bool result) const {
        if (isOpen()) std::exchange(*_function, {})(result);
    }

    // In the next frame: who gives something up isn't ready for what those who wait will do.
    void giveUp() const {
        if (isOpen()) engine::runOnEngineThread([end = *this] { end(false); });
    }

private:
    std::shared_ptr<Function> _function;
};

}   // namespace bworld
