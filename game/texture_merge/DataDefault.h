#pragma once

#include "engine/base/Json.h"
#include "engine/base/RefPtr.h"
#include "engine/events/Events.h"

#include <functional>
#include <string>

namespace tp {

// Records that outlast the game's run: one JSON object, kept as a text under one key of the settings. A text that is
// damaged reads as if there were none.
class DataDefault {
public:
    // `toBackground` runs when the player leaves the game, and should set what is still open.
    DataDefault(std::string mainDataKey, std::function<void()> toBackground);
    DataDefault(const DataDefault&) = delete;
    DataDefault& operator=(const DataDefault&) = delete;
    ~DataDefault();

    const engine::Json& get(std::string_view key) const { return _data[key]; }   // null when absent
    // Written when the frame ends, which doesn't wait for the disk.
    void set(const std::string& key, engine::Json value);

private:
    std::string _mainDataKey;
    engine::Json _data;
    engine::RefPtr<engine::Listener> _backgroundListener;
};

}   // namespace tp
