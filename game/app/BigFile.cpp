/*
 * Lets the engine read packed game files under their usual names. The constructor reads a
 * scrambled JSON map, with the package name as key, and sets hooks that turn a name into the
 * stored one, unscramble the listed files and, if wanted, keep the results in memory. Without a
 * map file no hook is set. Pictures are also read on loader threads, so the cache has its lock,
 * while the map stays unchanged after the constructor.
 */
#include "game/app/BigFile.h"

#include "engine/app/Services.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Paths.h"
#include "engine/java/Java.h"

#include <array>
#include <numeric>
#include <string_view>
#include <utility>

namespace {

constexpr std::string_view kMapFile = "bin/Data/mainData";
constexpr std::string_view kPackaged = "assets/";

}   // namespace

BigFile::BigFile(bool cacheEnabled) : _cacheEnabled(cacheEnabled) {
    // Comes first, since the map is unscrambled with this name.
    setupPackName();
    _mapPath = engine::files().fullPath(kMapFile);
    if (_mapPath.empty()) return;
    // The root is what stands before the map's own name: "/data/x/bin/Data/mainData" gives
    // "/data/x/".
    _root = _mapPath.substr(0, _mapPath.find(kMapFile));
    setupConfFileRoot();

    // Only now: the map file itself is read as it lies there.
    engine::Files::Hooks hooks;
    hooks.mapName = [this](std::string& dir, std::string& file) { targetFileNameFromDirAndFile(dir, file); };
    if (cacheEnabled) hooks.cached = [this](const std::string& path) { return getDataFromCache(path); };
    hooks.decode = [this](const std::string& path, engine::Bytes& bytes) {
        if (!needDecode(path)) return;
        rc4_crypt(bytes.data(), long(bytes.size()));
        saveDataToCache(path, bytes);
    };
    // The hooks hold `this`, so the object has to live until its destructor takes them out.
    engine::files().setHooks(std::move(hooks));
}

BigFile::~BigFile() {
    // Without a map nothing was set, and at the end the services may be gone already.
    if (!_mapPath.empty() && engine::services()) engine::files().setHooks({});
}

void BigFile::setupPackName() {
    _packName = engine::java::call(engine::java::kHelper, "getPackageName", "()Ljava/lang/String;").value.toText();
}

void BigFile::setupConfFileRoot() {
    engine::Bytes bytes = engine::files().bytes(_mapPath);
    rc4_crypt(bytes.data(), long(bytes.size()));
    engine::Json::Error error;
    const engine::Json map = engine::Json::parse(engine::asText(bytes), &error);
    if (!error.reason.empty()) engine::log("packed files: %s: %s", _mapPath.c_str(), error.reason.c_str());
    _paths = map["path"];
    _scrambled = map["decode"];
}

void BigFile::targetFileNameFromDirAndFile(std::string& dir, std::string& file) const {
    const std::string path = dir + file;
    if (!path.starts_with(kPackaged)) return;
    // "assets/ui/" and "a.png" look up "ui/a.png". If its `fileName` is "x/7.bin", they become
    // "assets/x/" and "7.bin". Names that aren't listed stay as they are.
    const engine::Json& entry = _paths[std::string_view(path).substr(kPackaged.size())];
    if (entry.isNull()) return;
    const std::string stored = std::string(kPackaged) + entry["fileName"].toText();
    file = engine::paths::fileOf(stored);
    dir = stored.substr(0, stored.size() - file.size());
}

bool BigFile::needDecode(const std::string& path) const {
    return path.starts_with(_root) && !_scrambled[std::string_view(path).substr(_root.size())].isNull();
}

// RC4 but for two things that the packed files depend on: the output starts with the first entry of the table, not the
// second, and goes on with the `j` that mixing the key has left.
void BigFile::rc4_crypt(unsigned char* bytes, long size) const {
    // Without a key the bytes stay as they are. This also keeps the remainder below from dividing
    // by 0.
    if (_packName.empty()) return;
    std::array<uint8_t, 256> table;
    std::iota(table.begin(), table.end(), uint8_t(0));
    uint8_t j = 0;
    for (size_t i = 0; i < table.size(); ++i) {
        j = uint8_t(j + uint8_t(_packName[i % _packName.size()]) + table[i]);
        std::swap(table[i], table[j]);
    }
    for (long n = 0; n < size; ++n) {
        // Goes back to 0 after 255. The table is built anew in each call, so a file has to be
        // passed whole, from its first byte.
        const uint8_t i = uint8_t(n);
        j = uint8_t(j + table[i]);
        std::swap(table[i], table[j]);
        bytes[n] ^= table[uint8_t(table[i] + table[j])];
    }
}

void BigFile::saveDataToCache(const std::string& path, const engine::Bytes& bytes) {
    if (!_cacheEnabled) return;
    const std::lock_guard lock(_cacheLock);
    // A constant copy, which several readers can share while the caller goes on with its own
    // bytes.
    _cache[engine::paths::fileOf(path)] = std::make_shared<const engine::Bytes>(bytes);
}

engine::SharedBytes BigFile::getDataFromCache(const std::string& path) const {
    if (!_cacheEnabled) return nullptr;
    const std::lock_guard lock(_cacheLock);
    const auto found = _cache.find(engine::paths::fileOf(path));
    return found == _cache.end() ? nullptr : found->second;
}

void BigFile::clearDataCache() {
    const std::lock_guard lock(_cacheLock);
    // Only the cache's references go; a reader that still holds bytes keeps them.
    _cache.clear();
}
