#pragma once

#include <string>
#include <utility>

namespace google::protobuf {
class MessageLite;
}

namespace zyrutils {

// One message in one file below the writable folder. For the player's progress take `SaveFile`.
//
// When it answers false, the message is empty. A file that makes no sense is set aside as NAME.damaged. One that can't
// be read is never written over, since from then on the run keeps nothing (`engine::Saves`).
bool protobufLoad(const std::string& name, google::protobuf::MessageLite& message);

// At once, and by itself. The old file stays whole until the new one is on the disk. False, with a log line, when it
// couldn't be saved.
bool protobufSave(const std::string& name, const google::protobuf::MessageLite& message);

// The part of a `SaveFile` that is the same for all messages.
class SavedMessage {
public:
    SavedMessage(std::string name, google::protobuf::MessageLite& message);
    ~SavedMessage();
    SavedMessage(const SavedMessage&) = delete;
    SavedMessage& operator=(const SavedMessage&) = delete;

    bool wasFound() const { return _wasFound; }
    void markChanged();

private:
    void handOver();

    std::string _name;
    google::protobuf::MessageLite& _message;
    std::string _saved;   // what the file holds
    bool _wasFound = false;
    bool _hasChanged = false;
};

// A part of the player's progress that saves itself. It is read once, when it is made; what is edited reaches the disk
// at the end of the frame, together with all other save files and the settings, or not at all (`engine::Saves`).
//
//     SaveFile<UserData> _data{"user.dat"};
//     _data.edit().set_stars(_data->stars() + 1);
template <class Message> class SaveFile {
public:
    explicit SaveFile(std::string name) : _file(std::move(name), _message) {}

    // False for a new player, and for a file that is damaged or can't be read: the message began empty.
    bool wasFound() const { return _file.wasFound(); }

    const Message& operator*() const { return _message; }
    const Message* operator->() const { return &_message; }

    // Ask anew in each frame. An edit that changes nothing writes nothing.
    Message& edit() {
        _file.markChanged();
        return _message;
    }

private:
    Message _message;
    SavedMessage _file;   // ends first, and saves what is open
};

}   // namespace zyrutils
