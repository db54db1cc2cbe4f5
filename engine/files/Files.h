#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The files of the game; any thread.
//
// Packaged files live under the virtual root "assets/": their full paths begin so. Absolute paths begin with "/".
// Other names are looked for on the search paths, "assets/" last. What has been packaged is known from the start;
// writable folders are looked at each time, so a file that arrives later is found at once.
class Files {
public:
    Files(std::string assetsFolder, std::string writableFolder);
    ~Files();

    std::string getWritablePath() const;   // ends with "/"

    // A path that is there already moves. Relative ones lie under "assets/" unless they begin so.
    void addSearchPath(const std::string& path, bool inFront = false);
    void setSearchPaths(std::vector<std::string> paths);
    std::vector<std::string> getSearchPaths() const;   // as they were added, then "assets/"

    // The first that exists; "" when none does.
    std::string fullPath(std::string_view name) const;
    // In the folder of `file`, else on the search paths.
    std::string beside(std::string_view file, std::string_view name) const;

    bool exists(std::string_view name) const;
    bool isFolder(std::string_view name) const;
    int64_t size(std::string_view name) const;   // 0 when missing
    Bytes bytes(std::string_view name) const;    // empty when missing
    std::string text(std::string_view name) const;
    Bytes range(std::string_view name, int64_t offset, int64_t length) const;
    // Full paths, folders with "/" at their end.
    std::vector<std::string> list(std::string_view folder) const;

    bool createFolder(const std::string& path);   // with its parents
    bool removeFile(const std::string& path);
    bool removeFolder(const std::string& path);                    // with its contents
    bool rename(const std::string& from, const std::string& to);   // over an existing file

    // The one way to save: the old file stays whole until the new one is on the disk. False: nothing has changed.
    bool replaceFile(const std::string& path, ByteSpan bytes);
    bool replaceFile(const std::string& path, std::string_view text) { return replaceFile(path, asBytes(text)); }
    // Renames a file that can't be read to itself plus ".damaged", so that no later save destroys it.
    bool setAside(const std::string& path);

    // What packed resources need; they run on image workers too.
    struct Hooks {
        std::function<void(std::string& folder, std::string& file)> mapName;     // before the existence test
        std::function<SharedBytes(const std::string& fullPath)> cached;          // null: read the file
        std::function<void(const std::string& fullPath, Bytes& bytes)> decode;   // after each read
    };
    void setHooks(Hooks hooks);

    // Where a full path really lies on the disk.
    std::string diskPath(std::string_view fullPath) const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

Files& files();

// Property lists: dictionary, array, string, integer, real, bool.
namespace plist {
Value parse(std::string_view text);   // none when it can't be read
Dict read(std::string_view name);     // through files(); empty when missing
std::string write(const Value& value);
}   // namespace plist

}   // namespace engine
