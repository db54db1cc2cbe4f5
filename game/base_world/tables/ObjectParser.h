#pragma once

#include "engine/threads/Worker.h"
#include "game/base_world/tables/ObjectInfo.h"
#include "game/base_world/tables/ObjectMap.h"

#include <memory>
#include <string>
#include <vector>

namespace objectproto {
class Object;
}

namespace bworld {

// Reads the object table while the game goes on loading. Then it lays out the map and has the delegate's factories make
// the objects that this player is to see, in the order of their names.
//
// A table that can't be read gives an empty map, an object that can't be made an empty place; each with one log line.
class ObjectParser {
public:
    void loadConfigFileDataAsync();
    // Waits for the reading, and begins it if nobody has. The assets come first.
    void parseFile();

    // Any thread. Null when its numbers make no sense.
    static std::unique_ptr<ObjectInfo> createObjectInfo(const std::string& name, const objectproto::Object& object);

private:
    void read(const std::string& name, const std::string& fullPath);
    void _initObjectMap();
    void _initObjects();

    bool _hasBegun = false;
    // Both are the reader's, until it is finished.
    ObjectMap _map;
    std::vector<std::unique_ptr<ObjectInfo>> _objects;
    engine::Worker _reader;
};

}   // namespace bworld
