#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Json.h"
#include "engine/base/Single.h"

#include <map>
#include <mutex>
#include <string>

// Lets the game find resources that were packed under other names, and reads those that were scrambled.
//
// The map file "bin/Data/mainData", scrambled itself, tells which are which. Without it every file is what it seems.
// Open it before anything else is read; from then on the engine asks it, on image workers too.
class BigFile : public engine::Singleton<BigFile> {
public:
    explicit BigFile(bool cacheEnabled = false);
    ~BigFile();

    // Puts the stored place in place of the one asked for, when the map names it. Folders end with "/".
    void targetFileNameFromDirAndFile(std::string& dir, std::string& file) const;
    bool needDecode(const std::string& path) const;

    // Scrambles and unscrambles, in place. Always from the file's first byte. The key is the game's package name.
    void rc4_crypt(unsigned char* bytes, long size) const;

    // Unscrambled files by their bare names, while the cache is on.
    void saveDataToCache(const std::string& path, const engine::Bytes& bytes);
    engine::SharedBytes getDataFromCache(const std::string& path) const;   // null when it isn't there
    void clearDataCache();

private:
    void setupPackName();
    void setupConfFileRoot();

    std::string _root;      // of the packed files, such as "assets/"
    std::string _mapPath;   // empty without a map file
    std::string _packName;
    engine::Json _paths, _scrambled;

    const bool _cacheEnabled;
    mutable std::mutex _cacheLock;
    std::map<std::string, engine::SharedBytes> _cache;
};
