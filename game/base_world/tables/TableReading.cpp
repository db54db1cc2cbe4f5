#include "game/base_world/tables/TableReading.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <google/protobuf/message_lite.h>

#include <cmath>

namespace bworld {

namespace {

constexpr float kGreatestNumber = 1e6f;
constexpr int kGreatestZOrder = 500'000'000;   // a few of them are added up

}   // namespace

bool readTable(const std::string& name, const std::string& fullPath, google::protobuf::MessageLite& table) {
    const engine::Bytes bytes = fullPath.empty() ? engine::Bytes() : engine::files().bytes(fullPath);
    if (!bytes.empty() && table.ParseFromArray(bytes.data(), int(bytes.size()))) return true;
    engine::log("world: %s is %s", name.c_str(), bytes.empty() ? "missing" : "damaged");
    table.Clear();
    return false;
}

float RowReader::number(float value) {
    if (std::fabs(value) <= kGreatestNumber) return value;
    _isSound = false;
    return 0;
}

int RowReader::zOrder(int value) {
    if (value >= -kGreatestZOrder && value <= kGreatestZOrder) return value;
    _isSound = false;
    return 0;
}

}   // namespace bworld
