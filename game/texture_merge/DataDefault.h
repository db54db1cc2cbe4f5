#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Json.h"
#include "engine/base/RefPtr.h"
#include "engine/events/Events.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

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

    // `otherwise` for a missing value and for one of another kind.
    bool getBoolForKey(std::string_view key, bool otherwise) const;
    int getIntegerForKey(std::string_view key, int otherwise) const;
    float getFloatForKey(std::string_view key, float otherwise) const;
    double getDoubleForKey(std::string_view key, double otherwise) const;
    std::string getStringForKey(std::string_view key, const std::string& otherwise) const;
    engine::Bytes getDataForKey(std::string_view key, const engine::Bytes& otherwise) const;
    // Only a list changes `numbers`: the first replaces them, the second adds its rows to them.
    void getIntArrayForKey(std::string_view key, std::vector<int>& numbers) const;
    void getMultIntArrayForKey(std::string_view key, std::vector<std::vector<int>>& numbers) const;

    void setBoolForKey(const std::string& key, bool value) { set(key, value); }
    void setIntegerForKey(const std::string& key, int value) { set(key, value); }
    void setFloatForKey(const std::string& key, float value) { set(key, value); }
    void setDoubleForKey(const std::string& key, double value) { set(key, value); }
    void setStringForKey(const std::string& key, const std::string& value) { set(key, value); }
    void setDataForKey(const std::string& key, engine::ByteSpan value);
    void setIntArrayForKey(const std::string& key, const std::vector<int>& numbers) { set(key, numbers); }
    void setMultIntArrayForKey(const std::string& key, const std::vector<std::vector<int>>& numbers) {
        set(key, numbers);
    }

private:
    std::string _mainDataKey;
    engine::Json _data;
    engine::RefPtr<engine::Listener> _backgroundListener;
};

}   // namespace tp
