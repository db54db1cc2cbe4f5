#pragma once

#include <cstdint>

namespace behaviac {

// An open tree file.
class IFile {
public:
    virtual ~IFile() = default;

    // 1 when done, 0 on failure: no count of bytes.
    virtual uint32_t Read(void* buffer, uint32_t count) = 0;
    virtual uint32_t Write(const void* buffer, uint32_t count) = 0;
    virtual uint32_t Seek(int32_t offset, int mode) = 0;
    virtual uint32_t GetSize() = 0;
};

// How the kit reaches files. The program derives from it and keeps one object: the newest is the kit's.
class CFileManager {
public:
    CFileManager() { newest = this; }
    virtual ~CFileManager() {
        if (newest == this) newest = nullptr;
    }
    CFileManager(const CFileManager&) = delete;
    CFileManager& operator=(const CFileManager&) = delete;

    // Null without a manager.
    inline static CFileManager* newest = nullptr;

    // Null when the file is missing. The name begins with a slash.
    virtual IFile* FileOpen(const char* name, int mode) = 0;
    virtual void FileClose(IFile* file) = 0;
    virtual bool FileExists(const char* name) = 0;
    virtual uint32_t FileGetSize(const char* name) = 0;

    // Rises when newer versions of files have come. A tree is then read anew when an agent next loads it.
    virtual int FilesVersion() { return 0; }
};

}   // namespace behaviac
