#pragma once

#include "tests/support/TempFolder.h"

#include <filesystem>
#include <string>
#include <string_view>

// The game's resources, with something cut out or put in. Change them before the engine starts.
class ChangedAssets {
public:
    explicit ChangedAssets(const std::string& original) {
        namespace fs = std::filesystem;
        for (const auto& entry : fs::recursive_directory_iterator(original)) {
            const fs::path link = _folder.path() / entry.path().lexically_relative(original);
            if (entry.is_directory())
                fs::create_directory(link);
            else
                fs::create_symlink(entry.path(), link);
        }
    }

    const std::string& path() const { return _folder.path(); }

    void cut(std::string_view file) const { std::filesystem::remove(_folder / file); }
    void put(std::string_view file, std::string_view text) const {
        cut(file);
        _folder.write(file, text);
    }
    // Makes a name in a file unknown, such as that of a script's function. False when the file doesn't hold it.
    bool garble(std::string_view file, std::string_view name) const {
        std::string bytes = _folder.read(file);
        const size_t at = bytes.find(name);
        if (at == std::string::npos) return false;
        put(file, bytes.replace(at, name.size(), name.size(), 'x'));
        return true;
    }

private:
    TempFolder _folder;
};
