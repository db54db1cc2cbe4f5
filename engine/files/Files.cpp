/*
 * Turns names into full paths, and full paths into bytes. A full path starts with "/" for the real
 * disk or with "assets/" for the package, which is listed once at construction. Other names are
 * tried in the search folders in order, the package root last, and the name hook may redirect each
 * try. Reading then asks the cache hook, the disk and the decode hook in turn. Search folders and
 * hooks sit in one setup that changes replace under a lock, so a look-up under way keeps the one
 * it took.
 */
#include "engine/files/Files.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/base/TextMap.h"
#include "engine/files/Disk.h"
#include "engine/files/Paths.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <utility>

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kRoot = "assets/";

bool isFull(std::string_view name) {
    return name.starts_with('/') || name.starts_with(kRoot);
}

std::string asFolder(std::string path) {
    if (!path.empty() && !path.ends_with('/')) path += '/';
    return path;
}

// One "/" between the parts, and no "." or ".." left, so that each file has one full path.
std::string tidy(std::string path) {
    if (path.find("//") == path.npos && path.find("./") == path.npos && !path.ends_with("/.")) return path;
    std::string tidied = fs::path(path).lexically_normal().string();
    if (tidied.starts_with("//")) tidied.erase(0, 1);
    return tidied;
}

// "images" becomes "assets/images/", "/data/new" becomes "/data/new/", and an empty path gives the
// package root.
std::string searchFolder(const std::string& path) {
    return tidy(asFolder(isFull(path) ? path : std::string(kRoot) + path));
}

}   // namespace

struct Files::State {
    std::string assets, writable;   // real folders, with "/" at their end; "" when there is none

    // What is packaged, by full path; folders end in "/". Never changes.
    TextSet packaged;

    // Replaced as a whole, so that a look-up holds the lock only to take it.
    struct Setup {
        // Entries with the same index belong together: the path as the caller gave it and the
        // folder made from it. After construction both lists end with the package root.
        std::vector<std::string> asAdded, folders;
        Hooks hooks;
    };
    mutable std::mutex mutex;
    std::shared_ptr<const Setup> setup = std::make_shared<Setup>();

    std::shared_ptr<const Setup> current() const {
        const std::lock_guard lock(mutex);
        return setup;
    }

    template <class F> void change(F f) {
        std::shared_ptr<const Setup> old;   // goes after the lock
        // `f` runs under this lock, so it must not call `current` or `change`: the mutex isn't
        // recursive. Readers that already hold the old setup go on with it unchanged.
        const std::lock_guard lock(mutex);
        auto next = std::make_shared<Setup>(*setup);
        f(*next);
        old = std::exchange(setup, std::move(next));
    }

    void readPackage() {
        if (assets.empty()) return;
        std::error_code error;
        // The iterator doesn't give the folder it starts from, so the root is entered by hand;
        // otherwise `list` with an empty name would find nothing.
        packaged.emplace(kRoot);
        for (fs::recursive_directory_iterator file(assets, fs::directory_options::follow_directory_symlink, error), end;
             !error && file != end; file.increment(error)) {
            // With "/app/res/" as the real folder, "/app/res/ui/a.png" becomes "assets/ui/a.png".
            std::string name = std::string(kRoot) + file->path().string().substr(assets.size());
            packaged.insert(file->is_directory(error) ? name + '/' : name);
        }
        if (error) log("files: the packaged files in %s can't be listed: %s", assets.c_str(), error.message().c_str());
    }

    std::string disk(std::string_view fullPath) const {
        if (!fullPath.starts_with(kRoot)) return std::string(fullPath);
        return assets.empty() ? "" : assets + std::string(fullPath.substr(kRoot.size()));
    }

    // Real paths are looked up on the disk each time, packaged ones in the list made at the start,
    // so a file added to the assets folder later isn't found.
    bool isFileAt(const std::string& fullPath) const {
        return fullPath.starts_with('/') ? engine::disk::isFile(fullPath) : packaged.contains(fullPath);
    }
    bool isFolderAt(const std::string& fullPath) const {
        return fullPath.starts_with('/') ? engine::disk::isFolder(fullPath) : packaged.contains(asFolder(fullPath));
    }

    // The file `name` below `folder`, or "".
    std::string find(const Setup& setup, const std::string& folder, std::string_view name) const {
        std::string path = tidy(folder + std::string(name));
        // The hook gets folder and file apart and may change either; what it leaves is joined
        // again and must exist as a file.
        if (setup.hooks.mapName) {
            std::string place = paths::folderOf(path), file = path.substr(place.size());
            setup.hooks.mapName(place, file);
            path = place + file;
        }
        return !path.ends_with('/') && isFileAt(path) ? path : "";
    }

    // Unlike `find`, this doesn't ask the name hook. The result ends in "/", so `list` can put
    // names right behind it.
    std::string findFolder(std::string_view name) const {
        if (isFull(name)) {
            std::string path = asFolder(tidy(std::string(name)));
            return isFolderAt(path) ? path : "";
        }
        const auto setup = current();
        for (const std::string& folder : setup->folders) {
            std::string path = asFolder(tidy(folder + std::string(name)));
            if (isFolderAt(path)) return path;
        }
        return "";
    }
};

Files::Files(std::string assetsFolder, std::string writableFolder) : _state(std::make_unique<State>()) {
    _state->assets = asFolder(std::move(assetsFolder));
    _state->writable = asFolder(std::move(writableFolder));
    std::error_code error;
    if (!_state->writable.empty()) fs::create_directories(fs::path(_state->writable).parent_path(), error);
    if (error) log("files: %s can't be written to: %s", _state->writable.c_str(), error.message().c_str());
    _state->readPackage();
    // Even an empty list files the package root, and `addSearchPath` relies on that last entry
    // being there.
    setSearchPaths({});
}

Files::~Files() = default;

std::string Files::getWritablePath() const {
    return _state->writable;
}

void Files::addSearchPath(const std::string& path, bool inFront) {
    std::vector<std::string> paths = getSearchPaths();
    // Takes off the package root, which `setSearchPaths` puts back at the end. A path whose folder
    // is already listed moves instead of being doubled: with "a" and "b" listed, adding "b" in
    // front gives "b", "a".
    paths.pop_back();
    std::erase_if(paths, [&](const std::string& old) { return searchFolder(old) == searchFolder(path); });
    paths.insert(inFront ? paths.begin() : paths.end(), path);
    setSearchPaths(std::move(paths));
}

void Files::setSearchPaths(std::vector<std::string> paths) {
    _state->change([&](State::Setup& setup) {
        setup.asAdded.clear();
        setup.folders.clear();
        for (std::string& path : paths) {
            std::string folder = searchFolder(path);
            // The first of two equal folders wins. The root is skipped wherever it is given,
            // because it goes last.
            if (folder == kRoot || std::ranges::count(setup.folders, folder)) continue;
            setup.folders.push_back(std::move(folder));
            setup.asAdded.push_back(std::move(path));
        }
        setup.folders.emplace_back(kRoot);
        setup.asAdded.emplace_back(kRoot);
    });
}

std::vector<std::string> Files::getSearchPaths() const {
    return _state->current()->asAdded;
}

std::string Files::fullPath(std::string_view name) const {
    if (name.empty()) return "";
    const auto setup = _state->current();
    if (isFull(name)) {
        std::string path = tidy(std::string(name));
        // Tried as it stands first, so a path that came from here gives itself again and isn't
        // mapped a second time.
        if (_state->isFileAt(path) && !path.ends_with('/')) return path;
        return name.starts_with('/') ? "" : _state->find(*setup, "", name);   // it may be stored under another name
    }
    for (const std::string& folder : setup->folders) {
        std::string path = _state->find(*setup, folder, name);
        if (!path.empty()) return path;
    }
    return "";
}

std::string Files::beside(std::string_view file, std::string_view name) const {
    if (name.empty()) return "";
    if (!isFull(name)) {
        // A file that is stored under another name has its neighbours where it is asked for.
        const std::string stored = isFull(file) ? std::string(file) : fullPath(file);
        // If "maps/a.tmx" was found as "/data/new/maps/a.tmx", the neighbour is sought in
        // "/data/new/maps/" alone. If it is stored as "assets/x/17", the ending differs, and
        // "maps/" plus the name goes through the search folders. If neither finds one, the plain
        // name is looked up.
        std::string path = stored.ends_with(file) ? _state->find(*_state->current(), paths::folderOf(stored), name)
                                                  : fullPath(paths::folderOf(file) + std::string(name));
        if (!path.empty()) return path;
    }
    return fullPath(name);
}

bool Files::exists(std::string_view name) const {
    return !fullPath(name).empty();
}

bool Files::isFolder(std::string_view name) const {
    return !name.empty() && !_state->findFolder(name).empty();
}

int64_t Files::size(std::string_view name) const {
    const std::string path = fullPath(name);
    std::error_code error;
    const auto size = path.empty() ? 0 : fs::file_size(_state->disk(path), error);
    // The size as stored, before decoding. Missing files and failures give 0, just like empty
    // files.
    return error ? 0 : int64_t(size);
}

Bytes Files::bytes(std::string_view name) const {
    const std::string path = fullPath(name);
    if (path.empty()) {
        if (!name.empty()) log("files: there is no %.*s", int(name.size()), name.data());
        return {};
    }
    const auto setup = _state->current();
    if (setup->hooks.cached) {
        // What the hook returns goes out as it is, past `decode`, so it has to be the final
        // contents.
        if (const SharedBytes cached = setup->hooks.cached(path)) return *cached;
    }
    Bytes bytes;
    if (disk::read(_state->disk(path), bytes) != disk::Reading::done) {
        log("files: %s can't be read: %s", path.c_str(), std::strerror(errno));
        return {};
    }
    if (setup->hooks.decode) setup->hooks.decode(path, bytes);
    return bytes;
}

std::string Files::text(std::string_view name) const {
    return std::string(asText(bytes(name)));
}

Bytes Files::range(std::string_view name, int64_t offset, int64_t length) const {
    const std::string path = fullPath(name);
    Bytes bytes;
    // Offsets count stored bytes: neither the cache hook nor `decode` is asked here. A negative
    // length is refused because `disk::read` would take it as "to the end". A range that runs over
    // the end comes back shorter, without a log line.
    if (path.empty() || length < 0 || disk::read(_state->disk(path), bytes, offset, length) != disk::Reading::done) {
        log("files: %.*s has no bytes at %lld", int(name.size()), name.data(), static_cast<long long>(offset));
    }
    return bytes;
}

std::vector<std::string> Files::list(std::string_view folder) const {
    // Only the first search folder that has this folder is listed; the others aren't merged in.
    const std::string path = _state->findFolder(folder.empty() ? kRoot : folder);
    std::vector<std::string> names;
    if (path.empty()) return names;
    std::error_code error;
    for (fs::directory_iterator file(_state->disk(path), error), end; !error && file != end; file.increment(error)) {
        std::string name = path + file->path().filename().string();
        // An error of its own, so that an entry that vanishes meanwhile doesn't end the listing.
        std::error_code gone;
        names.push_back(file->is_directory(gone) ? name + '/' : name);
    }
    std::ranges::sort(names);
    return names;
}

namespace {

// Only real folders can be written to: packaged files are what they were at the start.
template <class F> bool change(const char* what, const std::string& path, F f) {
    std::error_code error;
    // A path of slashes only is the root of the disk and is refused, so `f` never runs on it.
    if (path.starts_with('/') && path.find_first_not_of('/') != path.npos) {
        f(error);
    } else {
        error = std::make_error_code(std::errc::read_only_file_system);
    }
    if (error) log("files: can't %s %s: %s", what, path.c_str(), error.message().c_str());
    return !error;
}

}   // namespace

bool Files::createFolder(const std::string& path) {
    return change("create", path, [&](std::error_code& error) {
        // A "/" at the end would count as a folder without a name.
        fs::create_directories(path.substr(0, path.find_last_not_of('/') + 1), error);
        if (!error && !disk::isFolder(path)) error = std::make_error_code(std::errc::not_a_directory);
    });
}

bool Files::removeFile(const std::string& path) {
    if (!disk::isFile(path)) return false;
    return change("remove", path, [&](std::error_code& error) { fs::remove(path, error); });
}

bool Files::removeFolder(const std::string& path) {
    if (!disk::isFolder(path)) return false;
    return change("remove", path, [&](std::error_code& error) { fs::remove_all(path, error); });
}

bool Files::rename(const std::string& from, const std::string& to) {
    return change("rename", from, [&](std::error_code& error) {
        // `change` has checked only `from`, so the target is checked here.
        if (to.starts_with('/')) {
            fs::rename(from, to, error);
        } else {
            error = std::make_error_code(std::errc::read_only_file_system);
        }
    });
}

bool Files::replaceFile(const std::string& path, ByteSpan bytes) {
    if (path.starts_with('/')) return disk::replace(path, bytes);
    // Such a path always fails in `change`, so the empty function never runs; the call gives the
    // log line and the false.
    return change("save", path, [](std::error_code&) {});
}

bool Files::setAside(const std::string& path) {
    // An earlier ".damaged" file of the same path is replaced by the rename.
    return rename(path, path + ".damaged");
}

void Files::setHooks(Hooks hooks) {
    _state->change([&](State::Setup& setup) { setup.hooks = std::move(hooks); });
}

std::string Files::diskPath(std::string_view fullPath) const {
    return _state->disk(fullPath);
}

Files& files() {
    // Without a running engine there are no packaged files and no writable folder.
    static Files none("", "");
    // Looked up at each call, because the engine may start or stop in between.
    const Services* running = services();
    return running && running->files ? *running->files : none;
}

}   // namespace engine
