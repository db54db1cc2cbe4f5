#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <string_view>

// A folder of its own for one test, gone afterwards.
class TempFolder {
public:
    explicit TempFolder(const std::filesystem::path& where = std::filesystem::temp_directory_path()) {
        std::string name = (where / "plumvale-XXXXXX").string();
        _path = std::string(mkdtemp(name.data())) + '/';
    }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    ~TempFolder() {
        std::error_code error;
        std::filesystem::remove_all(_path, error);
    }

    // Ends with "/".
    const std::string& path() const { return _path; }
    std::string operator/(std::string_view name) const { return _path + std::string(name); }

    // Makes the folders on the way too. Answers the full path.
    std::string write(std::string_view name, std::string_view text) const {
        const std::string path = *this / name;
        std::filesystem::create_directories(std::filesystem::path(path).parent_path());
        std::ofstream(path, std::ios::binary) << text;
        return path;
    }
    // Empty when it is missing.
    std::string read(std::string_view name) const {
        std::ifstream file(*this / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

private:
    std::string _path;
};
