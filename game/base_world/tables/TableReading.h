#pragma once

#include "game/base_world/tables/Outlines.h"

#include <string>

namespace google::protobuf {
class MessageLite;
}

namespace bworld {

// Any thread. False, with a log line and an empty message, when the file is missing or damaged.
bool readTable(const std::string& name, const std::string& fullPath, google::protobuf::MessageLite& table);

// The door for the numbers of one row. One that no map could hold reads as 0 and spoils the row.
class RowReader {
public:
    bool isSound() const { return _isSound; }

    float number(float value);
    int zOrder(int value);
    template <class Message> engine::Vec2 point(const Message& point) { return {number(point.x()), number(point.y())}; }

    template <class List> Polygon points(const List& list) {
        Polygon result;
        result.reserve(size_t(list.size()));
        for (const auto& each : list) result.push_back(point(each));
        return result;
    }

    template <class List> Polygons polygons(const List& list) {
        Polygons result;
        for (const auto& each : list) {
            if constexpr (requires { each.vertices(); })
                result.push_back(points(each.vertices()));
            else
                result.push_back(points(each.points()));
        }
        return result;
    }

private:
    bool _isSound = true;
};

}   // namespace bworld
