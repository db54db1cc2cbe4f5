#pragma once

#include <string>

namespace google::protobuf {
class MessageLite;
}

namespace zyrutils {

// The player's progress, one message in each file below the writable folder.
//
// False when there is no such file, or when it can't be read: then it is set aside as NAME.damaged and the message is
// empty.
bool protobufLoad(const std::string& name, google::protobuf::MessageLite& message);

// The old file stays whole until the new one is on the disk. False, with a log line, when it couldn't be saved.
bool protobufSave(const std::string& name, const google::protobuf::MessageLite& message);

}   // namespace zyrutils
