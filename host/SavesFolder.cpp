#include "host/SavesFolder.h"

#include "engine/files/Disk.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <unistd.h>

namespace host {

namespace fs = std::filesystem;

namespace {

// The game would take a save that doesn't open for a new player's, or keep nothing of the evening.
std::string findLockedSave(const std::string& folder) {
    std::error_code error;
    engine::Bytes contents;
    for (fs::directory_iterator file(folder, error), end; !error && file != end; file.increment(error)) {
        const std::string path = file->path();
        if (!engine::disk::isFile(path)) continue;
        if (access(path.c_str(), W_OK) != 0 || engine::disk::read(path, contents) == engine::disk::Reading::failed)
            return file->path().filename().string() + ": " + std::strerror(errno);
    }
    return error ? error.message() : "";
}

}   // namespace

SavesFolder::SavesFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    if (error) {
        _problem = error.message();
        return;
    }
    _lock = open((path + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (_lock < 0 || access(path.c_str(), W_OK) != 0)
        _problem = std::strerror(errno);
    else if (flock(_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        _problem = "another game is playing with it";
    else
        _problem = findLockedSave(path);
}

SavesFolder::~SavesFolder() {
    if (_lock >= 0) close(_lock);
}

}   // namespace host
