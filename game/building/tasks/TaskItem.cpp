#include "game/building/tasks/TaskItem.h"

#include "engine/base/Log.h"
#include "game/proto/TaskHome.pb.h"

namespace building {

namespace {

bool parse(google::protobuf::MessageLite& message, const std::string& data, const bworld::MultiLinkNode& node) {
    if (message.ParseFromString(data)) return true;
    engine::log("tasks: the custom data of %s is damaged", node.getNodeId().c_str());
    return false;
}

}   // namespace

bool TaskItem::parseCustomData(const std::string& data) {
    taskProtoHome::Task task;
    if (!parse(task, data, *this)) return false;
    for (const auto& icon : task.icons()) _icons.push_back({icon.name(), icon.plist()});
    for (const auto& cost : task.costs()) _costs.push_back({cost.costtype(), cost.costnum()});
    return true;
}

bool TaskSubItem::parseCustomData(const std::string& data) {
    taskProtoHome::SubTask step;
    if (!parse(step, data, *this)) return false;
    _exp = step.exp();
    return true;
}

}   // namespace building
