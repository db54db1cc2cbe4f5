/*
 * Keeps the player's progress in one protobuf message inside a save file. Getters go through
 * `File::read`, which gives a const view, and setters change the message that `edit()` hands out.
 * The finish flags and the triggers share two helpers, so one kind differs from the next only in
 * the map that it passes to them. The header's overloads for a single id wrap it in a `Flags` of
 * one entry and end up here too.
 */
#include "game/base_world/saves/UserData.h"

#include "game/proto/WorldUserData.pb.h"
#include "game/zyr_utils/tools/SaveFiles.h"

namespace bworld {

namespace {

using SavedFlags = google::protobuf::Map<std::string, bool>;

// Uses `find` because a question must not add an entry. An id saved as false and one never saved
// both give false.
bool isSet(const SavedFlags& saved, const std::string& id) {
    const auto found = saved.find(id);
    return found != saved.end() && found->second;
}

// Merges instead of replacing: with a = true saved, passing {a: false, b: true} leaves a = false
// and b = true, and ids that aren't passed keep their value. A false flag is stored, not erased.
void set(SavedFlags* saved, const UserData::Flags& flags) {
    for (const auto& [id, flag] : flags) (*saved)[id] = flag;
}

}   // namespace

// Defined here so that the header needs no protobuf; `UserData` holds it only by pointer.
struct UserData::File : zyrutils::SaveFile<bwuserdataproto::UserData> {
    File() : SaveFile("world_sys_userdata.dat") {}
    const bwuserdataproto::UserData& read() const { return **this; }
};

UserData::UserData() : _file(std::make_unique<File>()) {}
// Must stand where `File` is complete, since the `unique_ptr` deletes it here.
UserData::~UserData() = default;

// --- Objects ---

UserData::StateNames UserData::getObjectState(const std::string& object) const {
    const auto& objects = _file->read().objects();
    const auto found = objects.find(object);
    if (found == objects.end()) return {};
    // A copy in the saved order, so it stays valid when the state changes later.
    return {found->second.state().begin(), found->second.state().end()};
}

// Replaces the whole path and adds the object if it is new. An empty `states` leaves an entry
// without names, which `getObjectState` can't tell from no entry.
void UserData::setObjectState(const std::string& object, const StateNames& states) {
    (*_file->edit().mutable_objects())[object].mutable_state()->Assign(states.begin(), states.end());
}

void UserData::setObjectStates(const std::unordered_map<std::string, StateNames>& states) {
    for (const auto& [object, names] : states) setObjectState(object, names);
}

void UserData::clearObjectData() {
    _file->edit().clear_objects();
}

// --- Tasks ---

bool UserData::getStoryFinish(const std::string& id) const {
    return isSet(_file->read().storys(), id);
}

void UserData::setStoryFinish(const Flags& flags) {
    set(_file->edit().mutable_storys(), flags);
}

bool UserData::getSubTaskFinish(const std::string& id) const {
    return isSet(_file->read().subtasks(), id);
}

void UserData::setSubTaskFinish(const Flags& flags) {
    set(_file->edit().mutable_subtasks(), flags);
}

bool UserData::getTaskFinish(const std::string& id) const {
    return isSet(_file->read().tasks(), id);
}

void UserData::setTaskFinish(const Flags& flags) {
    set(_file->edit().mutable_tasks(), flags);
}

bool UserData::getSectionFinish(const std::string& id) const {
    return isSet(_file->read().sections(), id);
}

void UserData::setSectionFinish(const Flags& flags) {
    set(_file->edit().mutable_sections(), flags);
}

bool UserData::getChapterFinish(const std::string& id) const {
    return isSet(_file->read().chapters(), id);
}

void UserData::setChapterFinish(const Flags& flags) {
    set(_file->edit().mutable_chapters(), flags);
}

bool UserData::getPartFinish(const std::string& id) const {
    return isSet(_file->read().parts(), id);
}

void UserData::setPartFinish(const Flags& flags) {
    set(_file->edit().mutable_parts(), flags);
}

// A further kind of finish flag has to be cleared here as well, or it would outlive the others.
void UserData::clearTaskData() {
    bwuserdataproto::UserData& data = _file->edit();
    data.clear_storys();
    data.clear_subtasks();
    data.clear_tasks();
    data.clear_sections();
    data.clear_chapters();
    data.clear_parts();
}

bool UserData::getTriggered(const std::string& name) const {
    return isSet(_file->read().triggerstatus(), name);
}

void UserData::setTriggered(const Flags& flags) {
    set(_file->edit().mutable_triggerstatus(), flags);
}

// --- Texts ---

std::string UserData::getPlayerName() const {
    return _file->read().user_name();
}

void UserData::setPlayerName(const std::string& name) {
    _file->edit().set_user_name(name);
}

std::string UserData::getResMd5FromLocalData(const std::string& name) const {
    const auto& digests = _file->read().resmd5map();
    const auto found = digests.find(name);
    return found == digests.end() ? std::string() : found->second;
}

void UserData::saveResMd5ToLocalData(const std::string& name, const std::string& md5) {
    (*_file->edit().mutable_resmd5map())[name] = md5;
}

}   // namespace bworld
