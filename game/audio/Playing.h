#pragma once

#include "engine/base/RefPtr.h"
#include "engine/nodes/Node.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

class ZyrWise;

// One sound that plays: what its caller wants to run at its end.
struct ZVPlayInfo {
    std::function<void()> onEnd;
};

// What plays of one event, by playing id.
struct ZVEventCacheItem {
    std::map<uint32_t, ZVPlayInfo> playing;
};

// A node that sounds.
struct ZVEmitterInfo {
    engine::RefPtr<engine::Node> node;
    std::function<void()> onEnd;
};

namespace zv {

// All events that play in the middle of the screen. An event has an entry exactly as long as one of its sounds plays.
class EventCache {
public:
    bool addPlayInfoOfEvent(uint32_t eventID, uint32_t playingID, ZVPlayInfo info);
    bool removePlayInfoOfEvent(uint32_t eventID, uint32_t playingID);
    bool excuteEndOfEventCallback(uint32_t eventID, uint32_t playingID);
    std::vector<uint32_t> getPlayIDsByEvent(uint32_t eventID) const;
    bool isPlaying(uint32_t eventID) const { return _items.contains(eventID); }
    void clear() { _items.clear(); }   // without callbacks

private:
    std::unordered_map<uint32_t, ZVEventCacheItem> _items;
};

// The nodes that sound where they are. Each event of each node is a sounding object of its own.
class EmitterCache {
public:
    ZyrWise* wise = nullptr;

    static uint64_t idOf(const std::string& eventName, const engine::Node* node);

    void post(const std::string& eventName, engine::Node* node, std::function<void()> onEnd);
    void end(uint64_t id);
    void update();   // each frame: the sounds follow their nodes
    void clear() { _items.clear(); }

private:
    std::unordered_map<uint64_t, ZVEmitterInfo> _items;
};

}   // namespace zv
