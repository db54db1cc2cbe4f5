#include "kits/sound/SoundFolders.h"

#include "engine/files/Files.h"

#include <atomic>

namespace {

std::atomic<CAkDefaultIOHookBlocking*> reader{nullptr};

}   // namespace

void CAkFileHelpers::SetBasePath(const std::string& folder) {
    const std::lock_guard lock(_mutex);
    _folders = {folder};
}

void CAkFileHelpers::AddBasePath(const std::string& folder) {
    const std::lock_guard lock(_mutex);
    _folders.push_back(folder);
}

std::string CAkFileHelpers::find(const std::string& file) const {
    const std::lock_guard lock(_mutex);
    for (const std::string& folder : _folders) {
        std::string path = folder.starts_with('/') ? folder : "assets/" + folder;
        if (!path.ends_with('/')) path += '/';
        path += file;
        if (engine::files().exists(path)) return path;
    }
    return "";
}

AKRESULT CAkDefaultIOHookBlocking::Init(const AkDeviceSettings&, bool) {
    CAkDefaultIOHookBlocking* none = nullptr;
    return reader.compare_exchange_strong(none, this) ? AKRESULT::success : AKRESULT::failure;
}

void CAkDefaultIOHookBlocking::Term() {
    CAkDefaultIOHookBlocking* self = this;
    reader.compare_exchange_strong(self, nullptr);
}

const CAkFileHelpers* CAkDefaultIOHookBlocking::current() {
    return reader;
}
