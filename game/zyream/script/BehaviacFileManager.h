#pragma once

#include "engine/base/Bytes.h"
#include "engine/files/FileCache.h"
#include "kits/behaviac/Files.h"

#include <string>

namespace behaviac {

// A whole tree file in memory, read from front to back.
class CCBehaviacFile : public IFile {
public:
    explicit CCBehaviacFile(engine::Bytes bytes) : _bytes(std::move(bytes)) {}

    uint32_t Read(void* buffer, uint32_t count) override;
    uint32_t Write(const void*, uint32_t) override { return 0; }
    uint32_t Seek(int32_t, int) override { return 0; }
    uint32_t GetSize() override { return uint32_t(_bytes.size()); }

private:
    engine::Bytes _bytes;
    size_t _position = 0;
};

// Finds tree files on the search paths, like every other resource. The tree kit puts a "/" before each name.
class BehaviacFileManager : public CFileManager {
public:
    void setRootPath(std::string path) { _rootPath = std::move(path); }

    IFile* FileOpen(const char* name, int mode) override;
    void FileClose(IFile* file) override { delete file; }
    // These two take the name as it is.
    bool FileExists(const char* name) override;
    uint32_t FileGetSize(const char* name) override;
    int FilesVersion() override { return engine::filesVersion; }

private:
    std::string _rootPath = "Vorbel_BT/";
};

}   // namespace behaviac
