#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

namespace samples {

// A folder of its own for each test, since tests run side by side.
class TemporaryFolder {
public:
    TemporaryFolder() : _path(std::filesystem::temp_directory_path() / "samplec-XXXXXX") {
        if (!mkdtemp(_path.data())) std::abort();
    }
    ~TemporaryFolder() { std::filesystem::remove_all(_path); }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& path() const { return _path; }

private:
    std::string _path;
};

}   // namespace samples
