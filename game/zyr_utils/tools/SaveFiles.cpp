/*
 * Reads and writes protobuf messages as save files, either at once or through SavedMessage, which
 * waits for the next common write. SavedMessage compares the serialized bytes with the last ones
 * it handed over, so an edit without effect causes no write.
 */
#include "game/zyr_utils/tools/SaveFiles.h"

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Saves.h"

#include <google/protobuf/message_lite.h>

namespace zyrutils {

bool protobufLoad(const std::string& name, google::protobuf::MessageLite& message) {
    const std::optional<std::string> contents = engine::saves().read(name);
    if (!contents) return false;
    if (message.ParseFromString(*contents)) return true;
    const std::string path = engine::files().getWritablePath() + name;
    engine::log("save: %s is damaged", path.c_str());
    // A failed parse can leave some fields filled, but callers count on an empty message.
    message.Clear();
    engine::files().setAside(path);
    return false;
}

bool protobufSave(const std::string& name, const google::protobuf::MessageLite& message) {
    std::string bytes;
    return message.SerializeToString(&bytes) && engine::saves().replace(name, bytes);
}

SavedMessage::SavedMessage(std::string name, google::protobuf::MessageLite& message) :
    _name(std::move(name)), _message(message), _wasFound(protobufLoad(_name, message)) {
    _saved = message.SerializeAsString();
}

SavedMessage::~SavedMessage() {
    if (!_hasChanged) return;
    // The waiting callback holds this, so it has to go before the object does.
    engine::saves().forget(this);
    handOver();
}

void SavedMessage::markChanged() {
    // The first edit since the last handover registers the callback; later ones find the flag set
    // and ride along.
    if (!std::exchange(_hasChanged, true)) engine::saves().beforeNextWrite(this, [this] { handOver(); });
}

void SavedMessage::handOver() {
    // Cleared even when the bytes turn out equal, so that the next edit registers again.
    _hasChanged = false;
    std::string contents = _message.SerializeAsString();
    if (contents == _saved) return;
    _saved = contents;
    engine::saves().put(_name, std::move(contents));
}

}   // namespace zyrutils
