/*
 * Carries save files through the settings' log into the writable folder. `put` stores contents
 * there under a prefixed key, `write` has the settings written and then copies such entries into
 * their files, and `settle` removes the entries once the disk has confirmed the files. `_inFiles`
 * links the last two steps: it holds the keys whose files are written but not yet confirmed.
 */
#include "engine/files/Saves.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"

#include <cerrno>
#include <cstring>
#include <utility>

namespace engine {

namespace {

// With a file's name behind it: the setting that holds its contents until the file has them.
const std::string kOnItsWay = "saving:";

}   // namespace

// Entries that an earlier run left in the log reach their files before anybody can read them.
Saves::Saves(Files& files, Settings& settings) : _files(files), _settings(settings) {
    moveIntoFiles();
    settle();
}

Saves::~Saves() {
    write();
    settle();
}

std::optional<std::string> Saves::read(const std::string& name) const {
    // The log's contents come first, as the file may still hold older ones.
    if (const Value newer = _settings.get(kOnItsWay + name); !newer.isNone()) return newer.toText();
    const std::string folder = _files.getWritablePath();
    if (folder.empty()) return std::nullopt;
    Bytes contents;
    switch (disk::read(folder + name, contents)) {
    case disk::Reading::done: return std::string(asText(contents));
    case disk::Reading::missing: return std::nullopt;
    case disk::Reading::failed: break;
    }
    log("saves: %s can't be read, and this run keeps nothing: %s", name.c_str(), std::strerror(errno));
    // With frozen settings `_settings.write()` answers false, so `write` no longer moves anything
    // over the file that couldn't be read.
    _settings.freeze();
    return std::nullopt;
}

void Saves::put(const std::string& name, std::string contents) {
    _settings.setText(kOnItsWay + name, std::move(contents));
    // The file holds older contents now; with the key left in, `settle` would remove the new ones
    // from the log.
    _inFiles.erase(kOnItsWay + name);
    _settings.flush();   // else a power cut could leave the new file beside the old settings
    _hasNews = true;
}

bool Saves::replace(const std::string& name, std::string_view contents) {
    if (_settings.isFrozen()) {
        log("saves: %s isn't saved in a run that keeps nothing", name.c_str());
        return false;
    }
    if (!_files.replaceFile(_files.getWritablePath() + name, contents)) return false;
    // An entry left in the log would hide the new file from `read`.
    _settings.remove(kOnItsWay + name);
    _inFiles.erase(kOnItsWay + name);
    return true;
}

void Saves::beforeNextWrite(const void* owner, std::function<void()> handOver) {
    forget(owner);
    _changed.push_back({owner, std::move(handOver)});
}

void Saves::forget(const void* owner) {
    std::erase_if(_changed, [owner](const Owner& other) { return other.address == owner; });
}

void Saves::write() {
    // The owners come first, so that what they `put` is part of this write. The list is taken out
    // beforehand: an owner may register again while it runs, and then waits for the next write.
    for (const Owner& owner : std::exchange(_changed, {})) owner.handOver();
    // If the settings fail, `_hasNews` stays set for the next call. A file that fails keeps its
    // entry and is tried again after the next `put` or at the next start.
    if (_settings.write() && std::exchange(_hasNews, false)) moveIntoFiles();
}

void Saves::moveIntoFiles() {
    const std::string folder = _files.getWritablePath();
    if (folder.empty()) return;
    for (const std::string& key : _settings.keysThatBegin(kOnItsWay)) {
        if (_inFiles.contains(key)) continue;
        if (_files.replaceFile(folder + key.substr(kOnItsWay.size()), _settings.getText(key))) _inFiles.insert(key);
    }
}

void Saves::settle() {
    // One sync covers all the files; if it fails, every entry stays in the log.
    if (_inFiles.empty() || !disk::sync(_files.getWritablePath())) return;
    for (const std::string& key : std::exchange(_inFiles, {})) _settings.remove(key);
}

Saves& saves() {
    const Services* running = services();
    if (running && running->saves) return *running->saves;
    // Without a running engine nothing is kept on the disk.
    static Files noFiles("", "");
    static Settings noSettings("");
    // Made last and so destroyed first: its destructor still uses the other two.
    static Saves none(noFiles, noSettings);
    return none;
}

}   // namespace engine
