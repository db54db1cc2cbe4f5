#include "game/zyr_utils/tools/SaveFiles.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"

#include <google/protobuf/message_lite.h>

namespace zyrutils {

bool protobufLoad(const std::string& name, google::protobuf::MessageLite& message) {
    engine::Files& files = engine::files();
    const std::string path = files.getWritablePath() + name;
    if (!files.exists(path)) return false;
    const engine::Bytes bytes = files.bytes(path);
    if (message.ParseFromArray(bytes.data(), int(bytes.size()))) return true;
    engine::log("save: %s is damaged", path.c_str());
    message.Clear();
    files.setAside(path);
    return false;
}

bool protobufSave(const std::string& name, const google::protobuf::MessageLite& message) {
    engine::Files& files = engine::files();
    std::string bytes;
    return message.SerializeToString(&bytes) && files.replaceFile(files.getWritablePath() + name, bytes);
}

}   // namespace zyrutils
